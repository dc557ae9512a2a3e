namespace Game;

/// <summary>
/// Tells a screen of this device's player and of the player's tank, as they come and go, and of those who were there
/// before the screen. Begin in OnCreate and end in OnRemove: what was told as added is then told as removed.
/// </summary>
public sealed class LocalPlayerFollower
{
    public Action<TankPlayerController>? onControllerAdded;
    public Action<TankPlayerController>? onControllerRemoved;
    public Action<PlayerTank>? onTankAdded;
    public Action<PlayerTank>? onTankRemoved;

    /// <summary>None outside of a match.</summary>
    public TankPlayerController? controller => _controller.OrNull();

    /// <summary>None between two lives.</summary>
    public PlayerTank? tank => controller?.tank.OrNull();

    private TankPlayerController? _controller;

    public void Begin()
    {
        TankPlayerController.onControllerAdded += OnControllerAdded;
        TankPlayerController.onControllerRemoved += OnControllerRemoved;
        if (TankPlayerController.localPlayerController.OrNull() is { } known)
            OnControllerAdded(known);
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
