namespace Game;

public sealed partial class Tweening
{
    /// <summary>
    /// A reference to one use of a pooled tween, safe to keep: once that use has ended it does nothing, even if the
    /// tween is reused.
    /// </summary>
    public readonly record struct TweenReference(int id, TweenBase? tween)
    {
        public bool active => id > 0 && tween?.id == id;

        /// <summary>Stops at the present value, or with "complete" jumps to the end value and calls the completion handlers.</summary>
        public void Stop(bool complete)
        {
            if (active)
                tween!.Stop(complete);
        }
    }

    /// <summary>A reference to one use of a pooled physics tween. See <see cref="TweenReference"/>.</summary>
    public readonly record struct PhysicsTweenReference(int id, PhysicsTween? tween)
    {
        public bool active => id > 0 && tween?.id == id;

        /// <summary>Stops at the present value, or with "complete" jumps to the end value and calls the completion handlers.</summary>
        public void Stop(bool complete)
        {
            if (active)
                tween!.Stop(complete);
        }
    }
}
