namespace Game;

/// <summary>One thing that changes when the object beside it is shown or hidden.</summary>
public abstract class TweenVisibleItemBase : Component
{
    /// <summary>Runs once, before all others.</summary>
    public virtual void Initialize() { }

    /// <param name="callback">Runs once, unless the movement is interrupted.</param>
    public abstract void Show(Action? callback, float additionalDelay, bool ignoreTimescale);
    public abstract void Hide(Action? callback, float additionalDelay, bool ignoreTimescale);
    public abstract void Snap(bool shown);

    private protected Tweening.TweenReference _tweenReference;

    // A hidden or destroyed object must hear of no end.
    protected override void OnRemove() => _tweenReference.Stop(false);
}
