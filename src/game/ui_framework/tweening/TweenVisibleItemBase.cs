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

/// <typeparam name="T">The settings, which are on the component or in a file.</typeparam>
public abstract class TweenVisibleItemBase<T> : TweenVisibleItemBase
{
    protected abstract T currentSettings { get; }

    public override void Show(Action? callback, float additionalDelay, bool ignoreTimescale) =>
        DoShow(currentSettings, callback, additionalDelay, ignoreTimescale);

    public override void Hide(Action? callback, float additionalDelay, bool ignoreTimescale) =>
        DoHide(currentSettings, callback, additionalDelay, ignoreTimescale);

    public override void Snap(bool shown) => DoSnap(currentSettings, shown);

    protected abstract void DoShow(T settings, Action? callback, float additionalDelay, bool ignoreTimescale);
    protected abstract void DoHide(T settings, Action? callback, float additionalDelay, bool ignoreTimescale);
    protected abstract void DoSnap(T settings, bool shown);
}
