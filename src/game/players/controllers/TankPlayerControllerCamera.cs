/*
 * Turns a tank's firing, damage and destruction into camera shakes, each with its own settings.
 * The handlers only forward to cameraShake, which must be assigned before the first of them is
 * called.
 */
namespace Game;

/// <summary>The camera of one controller, with its shake effects.</summary>
public sealed class TankPlayerControllerCamera : Component
{
    public CameraFollow cameraFollow = null!;
    public TankPlayerController.TankPlayerControllerCameraPreCullListener listener = null!;
    public TransformShake cameraShake = null!;
    public TransformShakeSettings tankFiredShake;
    public TransformShakeSettings tankDamagedShake;
    public TransformShakeSettings tankDestroyedShake;

    /// <summary>
    /// Calls cameraShake directly instead of the private Shake, so firing does not vibrate the
    /// device as damage and destruction do.
    /// </summary>
    public void OnTankFired() => cameraShake.Shake(tankFiredShake);

    public void OnTankDamaged() => Shake(tankDamagedShake);

    public void OnTankDestroyed() => Shake(tankDestroyedShake);

    private void Shake(TransformShakeSettings settings)
    {
        cameraShake.Shake(settings);
        Device.Vibrate();
    }
}

/// <summary>The concrete component, for use on camera templates.</summary>
public sealed class TankPlayerControllerCameraPreCullListener : TankPlayerController.TankPlayerControllerCameraPreCullListener;
