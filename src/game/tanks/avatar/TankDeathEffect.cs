namespace Game;

/// <summary>What is seen and heard where a tank ends.</summary>
public sealed class TankDeathEffect : TimedEffect
{
    public ParticleSystem? explosion;
    public AudioSource? explosionSound;

    [Authored]
    private float _duration = 1;

    private protected override float? duration => explosion == null ? null : _duration;

    private protected override void Play()
    {
        explosion!.Play();
        if (explosionSound != null)
            explosionSound.Play();
    }

    private protected override void Stop()
    {
        if (explosion != null)
            explosion.Stop();
    }
}
