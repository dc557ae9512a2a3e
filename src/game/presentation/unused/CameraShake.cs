namespace Game;

/// <summary>Plays a camera's shake animation. For buttons and animation events; today's scenes have none that calls it.</summary>
public sealed class CameraShake : Component
{
    private const string trigger = "CameraShakeTrigger";

#pragma warning disable IDE1006 // the name that scenes know it by
    public Animator CamerShakeAnimator = null!;
#pragma warning restore IDE1006

    public void ShakeCamera() => CamerShakeAnimator.SetTrigger(trigger);
}
