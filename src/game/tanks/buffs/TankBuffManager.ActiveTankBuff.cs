namespace Game;

public sealed partial class TankBuffManager
{
    /// <summary>All of an <see cref="ActiveTankBuff"/>. Nothing uses it, because a struct would be boxed.</summary>
    public interface IActiveTankBuff
    {
        TankBuff? buff { get; set; }
        NetworkTime addTime { get; set; }
        NetworkTime activateTime { get; set; }
        int localId { get; set; }
        int networkId { get; set; }
        Effect? effect { get; set; }
    }

    /// <summary>One granted buff. Pass it to <see cref="RemoveBuff"/> to end the buff.</summary>
    public struct ActiveTankBuff : IActiveTankBuff
    {
        public TankBuff? buff { get; set; }

        /// <summary>When its duration started.</summary>
        public NetworkTime addTime { get; set; }

        /// <summary>When the authority moves it from the pending to the active buffs.</summary>
        public NetworkTime activateTime { get; set; }

        /// <summary>Unique per tank, never reused. Known only to the authority.</summary>
        public int localId { get; set; }

        /// <summary>Identifies the buff on all peers; reused once the buff has ended.</summary>
        public int networkId { get; set; }
        public Effect? effect { get; set; }
    }
}
