namespace Engine;

/// <summary>Plays a clip. On a server it is silent, but its playing time still advances.</summary>
public class AudioSource : Component
{
    public AudioClip? clip;
    public AudioGroup? outputGroup;
    public float volume = 1;

    /// <summary>0 is equally loud everywhere (2D), 1 depends on the position (3D).</summary>
    public float spatialBlend;
    public bool loop;

    /// <summary>Plays whenever its object becomes active.</summary>
    public bool playOnCreate;

    /// <summary>Playback speed, which also changes the pitch. May change while it plays.</summary>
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

    // The position in the clip at the time _since, which lies in the future while the start is delayed.
    private double _played;
    private double _since;

    private double played => _played + Math.Max(0, Time.time - _since) * _pitch;

    /// <summary>Plays from the beginning.</summary>
    public void Play() => Play(0);

    /// <summary>Plays from the beginning after a delay in seconds, during which isPlaying is already true.</summary>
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
