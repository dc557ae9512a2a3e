namespace Game;

/// <summary>Shakes a camera by its animation; for a control or an animation to call.</summary>
public sealed class CameraShake : Component
{
    private const string trigger = "CameraShakeTrigger";

#pragma warning disable IDE1006 // scenes know it by this name
    public Animator CamerShakeAnimator = null!;
#pragma warning restore IDE1006

    public void ShakeCamera() => CamerShakeAnimator.SetTrigger(trigger);
}
