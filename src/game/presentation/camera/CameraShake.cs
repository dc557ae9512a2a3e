namespace Game;

/// <summary>Plays a camera's shake animation. Called by buttons and animation events.</summary>
public sealed class CameraShake : Component
{
    private const string trigger = "CameraShakeTrigger";

#pragma warning disable IDE1006 // scenes use this name
    public Animator CamerShakeAnimator = null!;
#pragma warning restore IDE1006

    public void ShakeCamera() => CamerShakeAnimator.SetTrigger(trigger);
}
