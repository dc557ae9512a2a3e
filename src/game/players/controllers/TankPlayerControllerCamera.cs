namespace Game;

/// <summary>The camera of one controller, and how it feels what happens to the tank.</summary>
public sealed class TankPlayerControllerCamera : Component
{
    public CameraFollow cameraFollow = null!;
    public TankPlayerController.TankPlayerControllerCameraPreCullListener listener = null!;
    public TransformShake cameraShake = null!;
    public TransformShakeSettings tankFiredShake;
    public TransformShakeSettings tankDamagedShake;
    public TransformShakeSettings tankDestroyedShake;

    public void OnTankFired() => cameraShake.Shake(tankFiredShake);

    public void OnTankDamaged() => Shake(tankDamagedShake);

    public void OnTankDestroyed() => Shake(tankDestroyedShake);

    private void Shake(TransformShakeSettings settings)
    {
        cameraShake.Shake(settings);
        Device.Vibrate();
    }
}

/// <summary>Stands beside the camera on templates.</summary>
public sealed class TankPlayerControllerCameraPreCullListener : TankPlayerController.TankPlayerControllerCameraPreCullListener;
