namespace Glidework;

/// <summary>
/// An animation of one property that a component keeps as its own and may start any number of times. Unlike the tweens
/// of the pooled engine these outlive a change of scene, if what they move does.
/// </summary>
public abstract class Tween
{
    /// <summary>It runs, or waits for its delay to pass.</summary>
    public bool active { get; private set; }

    /// <summary>Runs at the end, unless the tween is stopped. The handler given at the start replaces all others.</summary>
    public event Action? onCompleted;

    private protected float currentTime;

    private static SceneListener? _sceneListener;

    /// <summary>Makes what lets all tweens run, if it is not there yet.</summary>
    public static void Initialize()
    {
        if (_sceneListener != null)
            return;
        var statics = new SceneObject("_tweenStatics");
        Scenes.Keep(statics);
        _sceneListener = statics.AddComponent<SceneListener>();
    }

    /// <summary>Begins anew when it runs already, and forgets the handler that it had.</summary>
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

    /// <summary>Leaves everything as it is, and tells nobody.</summary>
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

    /// <summary>Gives whom to tell: nobody when what it moved is gone.</summary>
    internal Action? End()
    {
        active = false;
        return targetExists ? onCompleted : null;
    }

    private protected abstract bool targetExists { get; }

    /// <summary>Writes the value of this moment; true when it was the last one.</summary>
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
        // Without a duration there are only the two ends.
        return duration > 0
            ? tweenValues.easing.Ease(Math.Clamp(time, 0, duration), duration)
            : tweenValues.easing.Ease(time < 0 ? 0 : 1, 1);
    }

    protected bool GetFinished() => currentTime >= tweenValues.duration + tweenValues.delay;
}
