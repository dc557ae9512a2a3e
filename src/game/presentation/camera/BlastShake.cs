using System.Numerics;

namespace Game;

/// <summary>Stands on effects that shake the ground: the player's picture shakes, too, the more the nearer it is.</summary>
public sealed class BlastShake : Component
{
    public TransformShakeSettings shake;

    /// <summary>From here on nobody feels it, in units.</summary>
    public float reach = 14;

    private bool _isNew;

    /// <summary>It is put in its place only after that.</summary>
    protected override void OnEnable() => _isNew = true;

    protected override void OnLateUpdate()
    {
        if (!_isNew)
            return;
        _isNew = false;
        if (TankPlayerController.localPlayerController is not { } controller || controller == null)
            return;
        float distance = Vector2.Distance(controller.player.position, new(transform.position.X, transform.position.Y));
        if (distance < reach)
            controller.ShakeCamera(shake.Scale(1 - distance / reach));
    }
}
