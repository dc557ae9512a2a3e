namespace Game;

/// <summary>One animation of the TweenVisible on the same object.</summary>
public abstract class TweenVisibleItemBase : Component
{
    /// <summary>Called once, before the other methods.</summary>
    public virtual void Initialize() { }

    /// <param name="callback">Called at the end, unless the animation is interrupted.</param>
    public abstract void Show(Action? callback, float additionalDelay, bool ignoreTimescale);
    public abstract void Hide(Action? callback, float additionalDelay, bool ignoreTimescale);
    public abstract void Snap(bool shown);

    private protected Tweening.TweenReference _tweenReference;

    // The callback must not run after the object was destroyed.
    protected override void OnRemove() => _tweenReference.Stop(false);
}
