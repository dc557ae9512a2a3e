namespace Game;

/// <summary>Something that is shown and hidden, such as a panel. The callbacks run once it is fully there or gone.</summary>
public abstract class TweenVisibleBase : Component
{
    /// <summary>Setting it changes the state at once, without animation.</summary>
    public virtual bool visible
    {
        get => _visible;
        set => _visible = value;
    }

    private protected bool _visible;

    public abstract void Show();
    public abstract void Hide();
    public abstract void Show(Action? callback);
    public abstract void Hide(Action? callback);

    /// <param name="additionalDelay">Seconds before anything moves.</param>
    public abstract void Show(Action? callback, float additionalDelay);
    public abstract void Hide(Action? callback, float additionalDelay);

    /// <summary>Back to the state that it begins in.</summary>
    public abstract void Reset();
}
