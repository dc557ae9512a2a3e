/*
 * Derives pitch and volume from how far the transform moved between two calls of Follow, as a
 * share of the tank's top speed. That share becomes a drive weight for one loop, and the idle loop
 * gets the remainder. GetNormalizedSpeed stores the position while measuring, so a second call in
 * the same frame would return 0.
 */
using System.Numerics;

namespace Game;

/// <summary>Engine sound of a tank: cross-fades between an idle and a driving loop.</summary>
public sealed class TankMovementAudioManager : TankMovementVisual
{
    public AudioSource? driveAudioSource;
    public AudioSource? idleAudioSource;

    /// <summary>Range of the cross-fade, as shares of the top speed.</summary>
    public FloatRange normalizedVolumeVelocityRange = new(0.05f, 0.6f);

    /// <summary>Pitch at standstill and at top speed.</summary>
    public FloatRange drivePitchRange = new(0.75f, 1.3f);
    public FloatRange driveVolumeRange = new(0, 1);
    public float overallDriveVolume = 1;
    public float overallIdleVolume = 1;

    private Avatar.Tank _tankAvatar = null!;
    private Vector2 _previousPosition;

    protected override void OnCreate() => _tankAvatar = GetComponent<Avatar.Tank>()!;

    private protected override void Follow()
    {
        float speed = GetNormalizedSpeed();
        // With the default ranges, a speed of 0.325 lies halfway between 0.05 and 0.6, so both
        // loops get a weight of 0.5.
        float drive = driveVolumeRange.LerpUnclamped(normalizedVolumeVelocityRange.InverseLerp(speed));
        float loudness = transform.parent == null ? 0 : 1; // a wreck is silent
        if (driveAudioSource != null)
        {
            driveAudioSource.pitch = drivePitchRange.LerpUnclamped(speed);
            driveAudioSource.volume = loudness * drive * overallDriveVolume;
        }
        if (idleAudioSource != null)
            idleAudioSource.volume = MathF.Max(loudness * (1 - drive) * overallIdleVolume, 0);
    }

    private float GetNormalizedSpeed()
    {
        var position = transform.position.AsVector2();
        float way = Vector2.Distance(position, _previousPosition);
        _previousPosition = position;
        // Without stats, a top speed or elapsed time there is nothing to divide by. The clamp
        // limits a jump in position to full speed.
        return _tankAvatar.movement.stats is { maxVelocity: > 0 } stats && Time.deltaTime > 0
            ? Math.Clamp(way / (stats.maxVelocity * Time.deltaTime), 0, 1)
            : 0;
    }
}
