namespace Game;

/// <summary>Shakes a camera by its animation; for a control or an animation to call.</summary>
public sealed class CameraShake : Component
{
    private const string trigger = "CameraShakeTrigger";

    public Animator camerShakeAnimator = null!;

    public void ShakeCamera() => camerShakeAnimator.SetTrigger(trigger);
}
