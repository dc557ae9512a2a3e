namespace Game;

/// <summary>Emits dust while this part of the avatar moves fast enough.</summary>
public sealed class TankMovementParticle : TankMovementVisual
{
    public Settings.MovementParticles? movementParticleSettings;

    /// <summary>Speed forwards or backwards, in units per second. At 0 it is ignored.</summary>
    public float minimumForwardMoveSpeed;

    /// <summary>Speed sideways, in units per second. At 0 it is ignored.</summary>
    public float minimumSlideMoveSpeed;

    private ParticleSystem? _particle;
    private Pose _previousPose;

    protected override void OnCreate()
    {
        if (movementParticleSettings?.particleSystem is { } template)
            _particle = SceneObject.Copy(template, transform);
        _previousPose = new(transform);
    }

    private protected override void Follow()
    {
        if (_particle == null)
            return;
        var way = _previousPose.ToLocal(transform.position);
        _previousPose = new(transform);
        bool moves = IsFast(way.Y, minimumForwardMoveSpeed) || IsFast(way.X, minimumSlideMoveSpeed);
        if (moves == _particle.isPlaying)
            return;
        if (moves)
            _particle.Play();
        else
            _particle.Stop();
    }

    private static bool IsFast(float way, float minimumSpeed) => minimumSpeed > 0 && MathF.Abs(way) > minimumSpeed * Time.deltaTime;
}
