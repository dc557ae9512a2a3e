/*
 * Plays a particle explosion with an optional sound, through the hooks of TimedEffect.
 */
namespace Game;

/// <summary>The effect and sound of a destroyed tank.</summary>
public sealed class TankDeathEffect : TimedEffect
{
    public ParticleSystem? explosion;
    public AudioSource? explosionSound;

    [Authored]
    private float _duration = 1;

    /// <summary>
    /// Null without an explosion. Play uses the explosion unchecked, so it relies on one being
    /// assigned.
    /// </summary>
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
