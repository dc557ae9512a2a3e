namespace Game;

/// <summary>
/// Base of everything that shows or sounds an avatar's movement. It only observes the transform, so it works for local and remote
/// tanks alike. It does nothing on a server without graphics.
/// </summary>
public abstract class TankMovementVisual : Component
{
    protected sealed override void OnEnable()
    {
        if (Platform.graphics is null)
            Sleep();
    }

    protected sealed override void OnLateUpdate() => Follow();

    private protected abstract void Follow();
}
