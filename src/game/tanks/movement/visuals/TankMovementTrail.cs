namespace Game;

/// <summary>Leaves tracks on the floor below its part of an avatar.</summary>
public sealed class TankMovementTrail : Component
{
    public Settings.MovementTrails? movementTrailSettings;

    private TrailRenderer? _trail;

    protected override void OnCreate()
    {
        if (movementTrailSettings?.trailRenderer is { } template)
            _trail = SceneObject.Copy(template, transform);
    }

    /// <summary>The tank appears at another place, and made no way there.</summary>
    protected override void OnEnable() => _trail?.Clear();
}
