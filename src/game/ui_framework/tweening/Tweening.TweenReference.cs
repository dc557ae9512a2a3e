namespace Game;

public sealed partial class Tweening
{
    /// <summary>One use of a tween, which is safe to keep: when that use is over it does nothing, whoever has the tween now.</summary>
    public readonly record struct TweenReference(int id, TweenBase? tween)
    {
        public bool active => id > 0 && tween?.id == id;

        /// <summary>Stays where it is, or jumps to the end and tells so.</summary>
        public void Stop(bool complete)
        {
            if (active)
                tween!.Stop(complete);
        }
    }

    /// <summary>The same for the tween of a body.</summary>
    public readonly record struct PhysicsTweenReference(int id, PhysicsTween? tween)
    {
        public bool active => id > 0 && tween?.id == id;

        /// <summary>Stays where it is, or jumps to the end and tells so.</summary>
        public void Stop(bool complete)
        {
            if (active)
                tween!.Stop(complete);
        }
    }
}
