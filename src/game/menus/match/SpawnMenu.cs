namespace Game;

/// <summary>Between two lives: shows how long the player has to wait, and then drops the tank where the player clicks.</summary>
public sealed class SpawnMenu : Component
{
    public UI.DateTime respawnTimer = null!;
    /// <summary>Shown in place of the time once it is over.</summary>
    public SceneObject respawnMessage = null!;

    private TankPlayerController? _controller;
    private bool _spawnRequested;   // and no tank has come yet

    private TankPlayer? player => _controller.OrNull()?.player;

    protected override void OnCreate()
    {
        TankPlayerController.onControllerAdded += OnControllerAdded;
        TankPlayerController.onControllerRemoved += OnControllerRemoved;
        sceneObject.SetActive(false);
    }

    protected override void OnRemove()
    {
        TankPlayerController.onControllerAdded -= OnControllerAdded;
        TankPlayerController.onControllerRemoved -= OnControllerRemoved;
    }

    private void OnControllerAdded(TankPlayerController controller)
    {
        _controller = controller;
        controller.player.onSpectateTargetChanged += OnPlayerSpectateTargetChanged;
        controller.player.onSpawnTankFailed += OnSpawnTankFailed;
        controller.onTankAdded += OnControllerTankAdded;
        if (!controller.player.team.isNullReference) Show();
    }

    private void OnControllerRemoved(TankPlayerController controller)
    {
        controller.player.onSpectateTargetChanged -= OnPlayerSpectateTargetChanged;
        controller.player.onSpawnTankFailed -= OnSpawnTankFailed;
        controller.onTankAdded -= OnControllerTankAdded;
        _controller = null;
    }

    private void Show()
    {
        _spawnRequested = false;
        sceneObject.SetActive(true);
    }

    private void Hide() => sceneObject.SetActive(false);

    protected override void OnUpdate()
    {
        if (player == null) return;
        var time = player.timeUntilNextRespawn;
        respawnTimer.sceneObject.SetActive(time > 0);
        respawnMessage.SetActive(time <= 0);
        if (time > 0) respawnTimer.UpdateTime(TimeSpan.FromSeconds(time));
    }

    /// <summary>For whatever covers the arena.</summary>
    public void OnClick()
    {
        if (_spawnRequested || player?.tankSettings == null || _controller!.cameraFollowCamera is not { } camera) return;
        if (FloorPoint.Find(camera, Input.mousePosition) is not { } place) return;
        _spawnRequested = true;     // a host has the tank before the call returns
        if (player.SpawnTank(place.X, place.Y)) Hide();
        else _spawnRequested = false;
    }

    /// <summary>After a death the menu comes back with the first place at which the player may appear.</summary>
    private void OnPlayerSpectateTargetChanged(ISpectateTarget? target)
    {
        if (player is not { tankSettings: not null, canBeSpectated: false } waiting || waiting.team.isNullReference || _spawnRequested) return;
        if (target != null && target.IsValidSpawnPointForPlayer(waiting) && !sceneObject.activeSelf) Show();
    }

    private void OnSpawnTankFailed(TankPlayerComponents.SpawnTankFailedReason reason) => Show();
    private void OnControllerTankAdded(PlayerTank tank) => _spawnRequested = false;
}
