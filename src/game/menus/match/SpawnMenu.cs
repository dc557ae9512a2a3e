using Social;

namespace Game;

/// <summary>The respawn menu: the team, the respawn time, and whom to spectate. Then a click on the arena spawns the next tank.</summary>
public sealed class SpawnMenu : Component
{
    public SpawnMenuTeamArea teamArea = null!;
    public SpawnMenuSpawnPointSelector spawnPointSelector = null!;
    public UI.DateTime respawnTimer = null!;

    /// <summary>The standings, which are shorter while this menu is open.</summary>
    public UI.HUD.Leaderboard? leaderboard;
    public UI.TeamManagementMenu? teamMenu;

    /// <summary>Takes the clicks on the arena, and is active while this menu is open.</summary>
    public SceneObject? floor;
    public CoinChestPopup? coinChestPopup;

    /// <summary>Fills up until the respawn.</summary>
    public Image? respawnRing;

    /// <summary>An animation that loops once a second, in time with the countdown.</summary>
    public Animation? respawnBeat;

    /// <summary>Replaces the countdown when the player may spawn.</summary>
    public SceneObject respawnMessage = null!;
    public SpawnMarker? spawnMarker;
    public GlobalAudioSourceSettings? spawnedAudioSource;

    private const int leaderboardSize = 2;

    /// <summary>Seconds in which a click may still be meant for the rewards that have just gone.</summary>
    private const double clickGrace = 0.4;

    /// <summary>The same for the surroundings of a teammate who has just gone, until another one is in view.</summary>
    private const double lostViewGrace = 0.8;

    /// <summary>A click is meant for another screen, even where that does not take it.</summary>
    private bool isCovered =>
        (teamMenu != null && teamMenu.sceneObject.activeSelf) || isOpeningRewards || Time.unscaledTime < _graceEndTime;

    private static bool isOpeningRewards => EngramOpenMenu.openingEngrams || ChestOpenMenu.openingChest;

    private readonly LocalPlayerFollower _follower = new();
    private bool _spawnRequested; // until the tank has spawned
    private double _graceEndTime;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        MenuVariableUpdater.SetTopBarVisible(false);
        MenuVariableUpdater.CloseWindows();
        MenuVariableUpdater.Set(MenuVariables.selectedTab, 0);
        MenuVariableUpdater.Set(MenuVariables.inGame, true);
        SocialUserTankUpgradeProgressCollection.RefreshCoinChestAvailable();
        EngramOpenMenu.onFinishOpenEngrams += OnFinishOpenEngrams;
        _follower.onControllerAdded = OnControllerAdded;
        _follower.onControllerRemoved = OnControllerRemoved;
        _follower.onTankAdded = OnControllerTankAdded;
        _follower.Begin();
    }

    protected override void OnRemove()
    {
        EngramOpenMenu.onFinishOpenEngrams -= OnFinishOpenEngrams;
        _follower.End();
    }

    protected override void OnEnable() => floor.OrNull()?.SetActive(true);

    protected override void OnDisable() => floor.OrNull()?.SetActive(false);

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
        if (SocialUser.localUser.loggedIn)
            SocialUser.localUser.RefreshFriendsList(); // the cards of other players show them
        _spawnRequested = false;
        sceneObject.SetActive(true);
        if (leaderboard != null)
            leaderboard.maxLeaderboardSize = leaderboardSize;
        MenuVariableUpdater.Set(MenuVariables.tabsVisible, SocialUser.localUser.loggedIn); // all pages are about the account
    }

    public void Hide()
    {
        sceneObject.SetActive(false);
        leaderboard.OrNull()?.ResetMaxLeaderboardSize();
        MenuVariableUpdater.Set(MenuVariables.tabsVisible, false);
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
        if (isOpeningRewards)
            _graceEndTime = Time.unscaledTime + clickGrace;
    }

    private void ShowTime(float time)
    {
        respawnTimer.UpdateTime(TimeSpan.FromSeconds(time));
        if (respawnRing != null)
            respawnRing.fill = 1 - time / SkirmoraServerVars.vars.respawnDelay;
        if (respawnBeat.OrNull()?.state is { } beat)
            beat.time = -time;
    }

    /// <summary>Called by the floor.</summary>
    public void OnClick()
    {
        if (isCovered)
        {
            Log.Info("Bad Spawn Click!");
            return;
        }
        if (_spawnRequested || _follower.controller is not { player: { tankSettings: not null } player, cameraFollowCamera: { } camera })
            return;
        if (FloorRaycast.Find(camera, Input.mousePosition) is not { } pointed)
            return;
        var place = player.FindSpawnPlace(pointed) ?? pointed;
        _spawnRequested = true; // set before the call, in which a host already gets its tank
        if (!player.SpawnTank(place.X, place.Y))
        {
            _spawnRequested = false;
            spawnMarker.OrNull()?.ShowRefusal();
            return;
        }
        spawnedAudioSource?.Play();
        Hide();
    }

    /// <summary>After a death, the menu opens with the first spectate target where the player may spawn.</summary>
    private void OnPlayerSpectateTargetChanged(ISpectateTarget? target)
    {
        var player = _follower.controller!.player;
        if (player.tankSettings == null || player.team.isNullReference || !player.tank.isNullReference || _spawnRequested)
            return;
        if (target == null && sceneObject.activeSelf)
        {
            _graceEndTime = Time.unscaledTime + lostViewGrace;
            player.SpectateBestTarget(); // nobody can spawn without a target
        }
        else if (target != null && target.IsValidSpawnPointForPlayer(player) && !sceneObject.activeSelf)
        {
            Show();
            OfferRewards();
        }
        spawnPointSelector.OnPlayerSpectateTargetChanged();
    }

    /// <summary>The capsules that the player has won, and then something more.</summary>
    private void OfferRewards()
    {
        if (SocialUserTankUpgradeProgressCollection.engramInventory.engrams > 0)
            EngramOpenMenu.instance.OrNull()?.OpenEngrams();
        else
            OfferMore();
    }

    private void OnFinishOpenEngrams() => OfferMore();

    /// <summary>All offers are about the account.</summary>
    private void OfferMore()
    {
        if (SocialUser.localUser.loggedIn && !MenuVariableUpdater.CheckShowTierStarterPack())
            coinChestPopup.OrNull()?.CheckShow();
    }

    private void OnSpawnTankFailed(TankPlayerComponents.SpawnTankFailedReason reason)
    {
        Show();
        spawnMarker.OrNull()?.ShowRefusal();
    }

    private void OnControllerTankAdded(PlayerTank tank) => _spawnRequested = false;
}
