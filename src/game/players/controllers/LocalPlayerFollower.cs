namespace Game;

/// <summary>
/// Notifies a screen when the local player or the player's tank is added or removed, also if they existed before the
/// screen. Call <see cref="Begin"/> in OnCreate and <see cref="End"/> in OnRemove, which reports everything still there
/// as removed.
/// </summary>
public sealed class LocalPlayerFollower
{
    public Action<TankPlayerController>? onControllerAdded;
    public Action<TankPlayerController>? onControllerRemoved;
    public Action<PlayerTank>? onTankAdded;
    public Action<PlayerTank>? onTankRemoved;

    /// <summary>Null outside of a match.</summary>
    public TankPlayerController? controller => _controller.OrNull();

    /// <summary>Null while the player has no tank.</summary>
    public PlayerTank? tank => controller?.tank.OrNull();

    private TankPlayerController? _controller;

    public void Begin()
    {
        TankPlayerController.onControllerAdded += OnControllerAdded;
        TankPlayerController.onControllerRemoved += OnControllerRemoved;
        if (TankPlayerController.localPlayerController.OrNull() is { } known)
            OnControllerAdded(known);
    }

    /// <summary>Begins for a display that shows while the player has a tank.</summary>
    /// <param name="onShown">Called for each new tank.</param>
    public void ShowWithTank(SceneObject display, Action<PlayerTank> onShown)
    {
        display.SetActive(false);
        onTankAdded = added =>
        {
            onShown(added);
            display.SetActive(true);
        };
        onTankRemoved = _ => display.SetActive(false);
        Begin();
    }

    public void End()
    {
        TankPlayerController.onControllerAdded -= OnControllerAdded;
        TankPlayerController.onControllerRemoved -= OnControllerRemoved;
        if (_controller is { } known)
            OnControllerRemoved(known);
    }

    private void OnControllerAdded(TankPlayerController added)
    {
        _controller = added;
        added.onTankAdded += OnTankAdded;
        added.onTankRemoved += OnTankRemoved;
        onControllerAdded?.Invoke(added);
        if (tank is { } known)
            OnTankAdded(known);
    }

    private void OnControllerRemoved(TankPlayerController removed)
    {
        if (!ReferenceEquals(removed, _controller))
            return;
        if (removed.tank is { } lost)
            OnTankRemoved(lost);
        removed.onTankAdded -= OnTankAdded;
        removed.onTankRemoved -= OnTankRemoved;
        onControllerRemoved?.Invoke(removed);
        _controller = null;
    }

    private void OnTankAdded(PlayerTank added) => onTankAdded?.Invoke(added);

    private void OnTankRemoved(PlayerTank removed) => onTankRemoved?.Invoke(removed);
}
