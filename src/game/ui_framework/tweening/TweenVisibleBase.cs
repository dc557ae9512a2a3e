namespace Game;

/// <summary>
/// Base of everything that is shown and hidden with an animation, such as a panel. Callbacks run when the animation has
/// finished.
/// </summary>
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

    /// <param name="additionalDelay">Seconds before the animation starts.</param>
    public abstract void Show(Action? callback, float additionalDelay);
    public abstract void Hide(Action? callback, float additionalDelay);

    /// <summary>Returns to the initial state, without animation.</summary>
    public abstract void Reset();
}
