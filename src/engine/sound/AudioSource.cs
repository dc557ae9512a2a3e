namespace Engine;

/// <summary>Something that can be heard. It keeps true time, also where nothing sounds.</summary>
public class AudioSource : Component
{
    public AudioClip? clip;
    public AudioGroup? outputGroup;
    public float volume = 1;

    /// <summary>0 is heard everywhere alike, 1 comes from its place.</summary>
    public float spatialBlend;
    public bool loop;

    /// <summary>Plays whenever it appears.</summary>
    public bool playOnCreate;

    /// <summary>How fast it plays, and so how high it sounds. May change while it plays.</summary>
    [AuthoredProperty]
    public float pitch
    {
        get => _pitch;
        set
        {
            value = MathF.Max(value, slowest);
            if (value == _pitch)
                return;
            _played = played;
            _since = Math.Max(_since, Time.time);
            _pitch = value;
        }
    }

    public bool isPlaying => _isStarted && clip != null && (loop || played < clip.length);

    private const float slowest = 0.01f;

    [Authored]
    private float _pitch = 1;
    private bool _isStarted;

    // Seconds of the clip that were over at a point in time, which lies ahead while the start is delayed.
    private double _played;
    private double _since;

    private double played => _played + Math.Max(0, Time.time - _since) * _pitch;

    /// <summary>From the beginning.</summary>
    public void Play() => Play(0);

    /// <summary>From the beginning, after so many seconds. Until then it counts as playing.</summary>
    public void Play(float delay)
    {
        if (!isActive)
            return;
        delay = MathF.Max(0, delay);
        _isStarted = true;
        _played = 0;
        _since = Time.time + delay;
        Platform.sound?.Play(this, delay);
    }

    public void Stop()
    {
        if (!_isStarted)
            return;
        _isStarted = false;
        Platform.sound?.Stop(this);
    }

    protected internal override void OnEnable()
    {
        if (playOnCreate)
            Play();
    }

    protected internal override void OnDisable()
    {
        if (!_isStarted)
            return;
        _isStarted = false;
        Platform.sound?.FadeOut(this);
    }
}
