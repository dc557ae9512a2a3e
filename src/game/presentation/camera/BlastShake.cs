using System.Numerics;

namespace Game;

/// <summary>Camera shake of an explosion, which fades with the distance to the player.</summary>
public sealed class BlastShake : Component
{
    public TransformShakeSettings shake;

    /// <summary>Distance in units at which the shake has faded to nothing.</summary>
    public float reach = 14;

    private bool _isNew;

    /// <summary>The pooled effect is moved to its position only after it was enabled, so the shake starts later.</summary>
    protected override void OnEnable() => _isNew = true;

    protected override void OnLateUpdate()
    {
        if (!_isNew)
            return;
        _isNew = false;
        if (TankPlayerController.localPlayerController is not { } controller || controller == null)
            return;
        float distance = Vector2.Distance(controller.player.position, transform.position.AsVector2());
        if (distance < reach)
            controller.ShakeCamera(shake.Scale(1 - distance / reach));
    }
}
