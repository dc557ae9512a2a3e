namespace Game;

/// <summary>
/// Shows or sounds how an avatar moves. It only watches, so it is the same for tanks that are driven here and for those that
/// are only shown; where nobody looks it does nothing.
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
