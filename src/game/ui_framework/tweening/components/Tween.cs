namespace Glidework;

/// <summary>
/// An animation of one property, which a component keeps as a field and may restart. Unlike the pooled tweens of
/// Game.Tweening it survives a scene change, if its target does.
/// </summary>
public abstract class Tween
{
    /// <summary>True while it runs or waits for its delay.</summary>
    public bool active { get; private set; }

    /// <summary>Raised at the end, also when the target was destroyed, but not when the tween is stopped. Start replaces all handlers with its own.</summary>
    public event Action? onCompleted;

    private protected float currentTime;

    private static SceneListener? _sceneListener;

    /// <summary>Creates the SceneListener that updates all tweens, if there is none yet.</summary>
    public static void Initialize()
    {
        if (_sceneListener != null)
            return;
        var statics = new SceneObject("_tweenStatics");
        Scenes.Keep(statics);
        _sceneListener = statics.AddComponent<SceneListener>();
    }

    /// <summary>Restarts the tween if it is running, and replaces its handler.</summary>
    public virtual void Start(Action? completionHandler)
    {
        onCompleted = completionHandler;
        currentTime = 0;
        if (active)
            return;
        active = true;
        Initialize();
        _sceneListener!.Add(this);
    }

    /// <summary>Stops at the present value, without calling the handler.</summary>
    public void Stop()
    {
        if (!active)
            return;
        active = false;
        _sceneListener!.Remove(this);
    }

    internal bool Advance(float step)
    {
        currentTime += step;
        return Update();
    }

    /// <summary>Returns the handler to call.</summary>
    internal Action? End()
    {
        active = false;
        return onCompleted;
    }

    /// <summary>Applies the present value; true when it was the last one.</summary>
    protected abstract bool Update();
}

public abstract class Tween<T> : Tween
    where T : struct, ITweenValues
{
    private protected T tweenValues;

    public void Start(T values, Action? completionHandler)
    {
        tweenValues = values;
        Start(completionHandler);
    }

    protected float GetNormalizedTime()
    {
        float time = currentTime - tweenValues.delay,
            duration = tweenValues.duration;
        // With a duration of 0 it jumps from the start value to the end value after the delay.
        return duration > 0
            ? tweenValues.easing.Ease(Math.Clamp(time, 0, duration), duration)
            : tweenValues.easing.Ease(time < 0 ? 0 : 1, 1);
    }

    protected bool GetFinished() => currentTime >= tweenValues.duration + tweenValues.delay;
}
