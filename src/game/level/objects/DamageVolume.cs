/*
 * Hits the tanks in the area whenever the interval has run out, but only where this peer has local
 * authority. The match collects the volumes, updates them and clears the list; each update first
 * lets the base class purge its tanks, then checks the clock. A subclass can name the player to
 * whom the damage counts.
 */
namespace Game;

/// <summary>Damages the players' tanks inside at a fixed pace.</summary>
public class DamageVolume : StaticTriggerableVolume
{
    public int damageAmount;

    /// <summary>Seconds between two times.</summary>
    public float damageInterval = 1;

    /// <summary>Played while it works.</summary>
    public ParticleSystem?[] activeParticles = [];

    /// <summary>To whom the damage counts; here nobody.</summary>
    protected virtual TankPlayer.TankPlayerReference damagingPlayer => default;

    private static readonly List<DamageVolume> _damageVolumes = [];

    private double _nextDamageTime;

    // Called by the match.

    public static void OnNetworkWorldCreated() => Scenes.FindAll(_damageVolumes);

    public static new void OnNetworkWorldDestroyed() => _damageVolumes.Clear();

    public static void UpdateDamageVolumes()
    {
        foreach (var volume in _damageVolumes)
            volume.UpdateDamageVolume();
    }

    private void UpdateDamageVolume()
    {
        UpdateStaticTriggerableVolume();
        if (!localAuthority || Time.time < _nextDamageTime)
            return;
        // Runs on with nobody inside, so a tank that enters waits between 0 and about
        // damageInterval seconds. Counted from now: a hit at 5.02 with interval 1 allows the next
        // from 6.02.
        _nextDamageTime = Time.time + damageInterval;
        foreach (var tank in tanks)
            tank.Damage(damagingPlayer, damageAmount, predicted: true);
    }

    protected override void RefreshActiveState()
    {
        base.RefreshActiveState();
        foreach (var particles in activeParticles)
            if (volumeEnabled)
                particles.OrNull()?.Play();
            else
                particles.OrNull()?.Stop();
    }
}
