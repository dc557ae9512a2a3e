using System.Numerics;

namespace Game;

/// <summary>The sound of a tank's clockwork: one that fades in with its speed, and one while it stands.</summary>
public sealed class TankMovementAudioManager : TankMovementVisual
{
    public AudioSource? driveAudioSource;
    public AudioSource? idleAudioSource;

    /// <summary>Shares of the top speed between which the one gives way to the other.</summary>
    public FloatRange normalizedVolumeVelocityRange = new(0.05f, 0.6f);

    /// <summary>From standstill to top speed.</summary>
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
        var position = new Vector2(transform.position.X, transform.position.Y);
        float way = Vector2.Distance(position, _previousPosition);
        _previousPosition = position;
        return _tankAvatar.movement.stats is { maxVelocity: > 0 } stats && Time.deltaTime > 0
            ? Math.Clamp(way / (stats.maxVelocity * Time.deltaTime), 0, 1)
            : 0;
    }
}
