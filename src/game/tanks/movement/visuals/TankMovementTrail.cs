namespace Game;

/// <summary>Draws tracks on the floor below this part of the avatar.</summary>
public sealed class TankMovementTrail : Component
{
    public Settings.MovementTrails? movementTrailSettings;

    private TrailRenderer? _trail;

    protected override void OnCreate()
    {
        if (movementTrailSettings?.trailRenderer is { } template)
            _trail = SceneObject.Copy(template, transform);
    }

    /// <summary>Avoids a trail between the old and the new position of a pooled avatar.</summary>
    protected override void OnEnable()
    {
        _trail.OrNull()?.sceneObject.SetActive(true);
        _trail.OrNull()?.Clear();
    }

    protected override void OnDisable() => _trail.OrNull()?.sceneObject.SetActive(false);
}
