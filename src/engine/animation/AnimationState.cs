namespace Engine;

/// <summary>One clip of an <see cref="Animation"/>: whether it plays, and its current time.</summary>
public sealed class AnimationState(AnimationClip clip)
{
    public readonly AnimationClip clip = clip;

    /// <summary>The clip is applied from 0.5 on; there is no blending.</summary>
    public float weight = 1;
    public float speed = 1;

    private bool _enabled;
    private bool _running;
    private double _since; // start time, so that the current time follows from the clock
    private float _held; // the time while it is stopped

    /// <summary>The pose is applied. Time only advances after Play.</summary>
    public bool enabled
    {
        get => _enabled;
        set
        {
            if (!value)
                Hold(time);
            _enabled = value;
        }
    }

    /// <summary>Seconds since the start of the clip; advances also on a server.</summary>
    public float time
    {
        get => _running ? (float)((Time.time - _since) * speed) : _held;
        set
        {
            _held = value;
            _since = Time.time - value / speed;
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
        time = 0;
        _enabled = _running = true;
    }

    internal void Rewind()
    {
        Hold(0);
        _enabled = false;
    }

    private void Hold(float at)
    {
        _running = false;
        _held = at;
    }
}
