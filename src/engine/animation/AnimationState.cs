namespace Engine;

/// <summary>One clip of an <see cref="Animation"/>: whether it plays, and its current time.</summary>
public sealed class AnimationState(Animation animation, AnimationClip clip)
{
    private const float beforeStart = -0.0001f; // so that an event at 0 is sent, too

    public readonly AnimationClip clip = clip;

    /// <summary>The clip is applied from 0.5 on; there is no blending.</summary>
    public float weight = 1;

    private bool _enabled;
    private bool _running;
    private double _since; // start time, so that the current time follows from the clock
    private float _held; // the time while it is stopped
    private float _sentUntil; // events up to this time were sent

    /// <summary>The pose is applied. Time only advances after Play.</summary>
    public bool enabled
    {
        get => _enabled;
        set
        {
            if (!value)
                Hold(time);
            _enabled = value;
            if (value)
                animation.OnStateChanged();
        }
    }

    /// <summary>Seconds since the start of the clip; advances also on a server.</summary>
    public float time
    {
        get => _running ? (float)(Time.time - _since) : _held;
        set
        {
            _held = _sentUntil = value;
            _since = Time.time - value;
            animation.OnStateChanged();
        }
    }

    /// <summary>The same as a multiple of the clip's length.</summary>
    public float normalizedTime
    {
        get => time / clip.length;
        set => time = value * clip.length;
    }

    internal bool isPlaying => _enabled && _running && (clip.loop || time < clip.length);

    /// <summary>The time at which curves are evaluated: wrapped for loops, else clamped.</summary>
    internal float curveTime
    {
        get
        {
            float at = time;
            return clip.loop && clip.length > 0 ? at - MathF.Floor(at / clip.length) * clip.length : Math.Clamp(at, 0, clip.length);
        }
    }

    internal void Start()
    {
        if (isPlaying)
            return;
        Restart();
    }

    internal void Restart()
    {
        time = 0;
        _sentUntil = beforeStart;
        _running = true;
        enabled = true;
    }

    /// <summary>Raises the events that the time has passed since the last call.</summary>
    internal void SendEvents(Action<string>? listeners)
    {
        if (clip.events.Count == 0)
            return;
        float from = _sentUntil;
        float to = _sentUntil = time;
        foreach (var clipEvent in clip.events)
            if (HasPassed(clipEvent.time, from, to))
                Events.Raise(listeners, clipEvent.name);
    }

    internal void Rewind()
    {
        Hold(0);
        _enabled = false;
    }

    private bool HasPassed(float moment, float from, float to) =>
        clip.loop && clip.length > 0
            ? MathF.Floor((to - moment) / clip.length) > MathF.Floor((from - moment) / clip.length)
            : from < moment && moment <= to;

    private void Hold(float at)
    {
        _running = false;
        _held = at;
    }
}
