namespace Game;

public sealed partial class TankBuffManager
{
    /// <summary>One granted buff. Pass it to <see cref="RemoveBuff"/> to end the buff.</summary>
    public struct ActiveTankBuff
    {
        public TankBuff? buff;

        /// <summary>When its duration started.</summary>
        public double addTime;

        /// <summary>When the authority moves it from the pending to the active buffs.</summary>
        public double activateTime;

        /// <summary>Unique per tank, never reused. Known only to the authority.</summary>
        public int localId;

        /// <summary>Identifies the buff on all peers; reused once the buff has ended.</summary>
        public int networkId;
        public Effect? effect;
    }
}
