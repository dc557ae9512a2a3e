namespace Game;

/// <summary>
/// Base of everything that shows or sounds an avatar's movement. It only observes the transform, so it works for local and remote
/// tanks alike. It does nothing on a server without graphics.
/// </summary>
public abstract class TankMovementVisual : Component
{
    protected sealed override void OnLateUpdate()
    {
        if (Platform.graphics is not null)
            Follow();
    }

    private protected abstract void Follow();
}
