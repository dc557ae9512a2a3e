namespace Game;

public sealed partial class TankBuffManager
{
    /// <summary>One granted buff. Whoever granted it keeps the record to take the buff away again.</summary>
    public struct ActiveTankBuff
    {
        public TankBuff? buff;

        /// <summary>When its time began to run, and when the authority puts it among the active ones.</summary>
        public double addTime;
        public double activateTime;

        /// <summary>On the authority: never given twice by one tank.</summary>
        public int localId;

        /// <summary>By which all peers name it while it lasts.</summary>
        public int networkId;
        public Effect? effect;
    }
}
