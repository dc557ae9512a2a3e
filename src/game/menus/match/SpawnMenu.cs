namespace Game;

/// <summary>
/// Between two lives: who plays with the player, how long to wait, and where to look. Then the next tank drops where the
/// player clicks.
/// </summary>
public sealed class SpawnMenu : Component
{
    public SpawnMenuTeamArea teamArea = null!;
    public SpawnMenuSpawnPointSelector spawnPointSelector = null!;
    public UI.DateTime respawnTimer = null!;

    /// <summary>Closes while the time runs out.</summary>
    public Image? respawnRing;

    /// <summary>A loop of one second, which begins as the number changes.</summary>
    public Animation? respawnBeat;

    /// <summary>Shown in place of the time once it is over.</summary>
    public SceneObject respawnMessage = null!;
    public SpawnMarker? spawnMarker;
    public GlobalAudioSourceSettings? spawnedAudioSource;

    private readonly LocalPlayerFollower _follower = new();
    private bool _spawnRequested; // and no tank has come yet

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        MenuVariableUpdater.SetTopBarVisible(false);
        MenuVariableUpdater.Set("selectedTab", 0);
        MenuVariableUpdater.Set("inGame", true);
        _follower.onControllerAdded = OnControllerAdded;
        _follower.onControllerRemoved = OnControllerRemoved;
        _follower.onTankAdded = OnControllerTankAdded;
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    private void OnControllerAdded(TankPlayerController controller)
    {
        controller.player.onSpectateTargetChanged += OnPlayerSpectateTargetChanged;
        controller.player.onSpawnTankFailed += OnSpawnTankFailed;
        spawnPointSelector.SetPlayer(controller.player);
        if (!controller.player.team.isNullReference && controller.tank == null)
            Show();
    }

    private void OnControllerRemoved(TankPlayerController controller)
    {
        controller.player.onSpectateTargetChanged -= OnPlayerSpectateTargetChanged;
        controller.player.onSpawnTankFailed -= OnSpawnTankFailed;
        spawnPointSelector.SetPlayer(null);
    }

    public void Show()
    {
        _spawnRequested = false;
        sceneObject.SetActive(true);
        MenuVariableUpdater.Set("tabsVisible", true);
    }

    public void Hide()
    {
        sceneObject.SetActive(false);
        MenuVariableUpdater.Set("tabsVisible", false);
    }

    protected override void OnUpdate()
    {
        if (_follower.controller is not { player: var player })
            return;
        teamArea.UpdateTeam(player);
        spawnPointSelector.UpdateSelector();
        float time = player.timeUntilNextRespawn;
        respawnTimer.sceneObject.SetActive(time > 0);
        respawnMessage.SetActive(time <= 0);
        if (time > 0)
            ShowTime(time);
    }

    private void ShowTime(float time)
    {
        respawnTimer.UpdateTime(TimeSpan.FromSeconds(time));
        if (respawnRing != null)
            respawnRing.fill = 1 - time / SkirmoraServerVars.vars.respawnDelay;
        if (respawnBeat.OrNull()?.state is { } beat)
            beat.time = -time;
    }

    /// <summary>For whatever covers the arena.</summary>
    public void OnClick()
    {
        if (_spawnRequested || _follower.controller is not { player: { tankSettings: not null } player, cameraFollowCamera: { } camera })
            return;
        if (FloorRaycast.Find(camera, Input.mousePosition) is not { } place)
            return;
        _spawnRequested = true; // a host has its tank before the call returns
        if (!player.SpawnTank(place.X, place.Y))
        {
            _spawnRequested = false;
            spawnMarker.OrNull()?.ShowRefusal();
            return;
        }
        spawnedAudioSource?.Play();
        Hide();
    }

    /// <summary>After a death the menu comes back with the first place at which the player may appear.</summary>
    private void OnPlayerSpectateTargetChanged(ISpectateTarget? target)
    {
        var player = _follower.controller!.player;
        if (player.tankSettings == null || player.team.isNullReference || !player.tank.isNullReference || _spawnRequested)
            return;
        if (target != null && target.IsValidSpawnPointForPlayer(player) && !sceneObject.activeSelf)
            Show();
        spawnPointSelector.OnPlayerSpectateTargetChanged();
    }

    private void OnSpawnTankFailed(TankPlayerComponents.SpawnTankFailedReason reason)
    {
        Show();
        spawnMarker.OrNull()?.ShowRefusal();
    }

    private void OnControllerTankAdded(PlayerTank tank) => _spawnRequested = false;
}
