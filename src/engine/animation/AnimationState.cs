namespace Engine;

/// <summary>One clip of an <see cref="Animation"/>: whether it plays, and where it stands.</summary>
public sealed class AnimationState(AnimationClip clip)
{
    public readonly AnimationClip clip = clip;

    /// <summary>Below a half the clip does not show.</summary>
    public float weight = 1;
    public float speed = 1;

    private bool _enabled;
    private bool _running;
    private double _since; // when the clip stood at its beginning, or would have
    private float _held; // where it stands while it does not run

    /// <summary>Shows in samples; it moves on by itself only when it was played.</summary>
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

    /// <summary>Seconds since the clip's beginning. Runs on without anybody drawing.</summary>
    public float time
    {
        get => _running ? (float)((Time.time - _since) * speed) : _held;
        set
        {
            _held = value;
            _since = Time.time - value / speed;
        }
    }

    /// <summary>The same in lengths of the clip.</summary>
    public float normalizedTime
    {
        get => time / clip.length;
        set => time = value * clip.length;
    }

    internal bool isPlaying => _enabled && _running && (clip.loop || time < clip.length);

    /// <summary>Where the curves are read: loops begin anew, others hold their end.</summary>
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
