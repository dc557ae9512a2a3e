namespace Game;

/// <summary>An effect that returns to its pool after a fixed duration.</summary>
public abstract class TimedEffect : Effect
{
    private double _endTime;

    /// <summary>In seconds, or null if there is nothing to play.</summary>
    private protected abstract float? duration { get; }
    private protected abstract void Play();
    private protected abstract void Stop();

    public override void OnActivate()
    {
        base.OnActivate();
        if (duration is not { } seconds)
        {
            recycler.DeactivateObject(this);
            return;
        }
        _endTime = Time.time + seconds;
        Play();
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        Stop();
    }

    protected override void OnUpdate()
    {
        // Effects that were placed in a scene have no pool.
        if (Time.time >= _endTime)
            recycler?.DeactivateObject(this);
    }
}

/// <summary>Plays a sound once.</summary>
public sealed class AudioEffect : TimedEffect
{
    private const float margin = 0.1f;

    private AudioSource? _audioSource;

    private protected override float? duration => _audioSource?.clip is { } clip ? clip.length + margin : null;

    private protected override void Play() => _audioSource!.Play();

    private protected override void Stop() => _audioSource?.Stop();

    protected override void OnCreate()
    {
        base.OnCreate();
        _audioSource = GetComponent<AudioSource>();
    }
}

/// <summary>Plays a particle system and its children for their duration.</summary>
public class ParticleSystemEffect : TimedEffect
{
    private ParticleSystem? _particleSystem;

    private protected override float? duration => _particleSystem?.duration;

    private protected override void Play() => _particleSystem!.Play();

    private protected override void Stop() => _particleSystem?.Stop();

    protected override void OnCreate()
    {
        base.OnCreate();
        _particleSystem = GetComponent<ParticleSystem>();
    }
}
