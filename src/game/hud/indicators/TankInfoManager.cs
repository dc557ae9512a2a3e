namespace Game.UI.HUD;

/// <summary>Creates a nameplate with a health bar for every tank, and keeps it over the tank.</summary>
[CallOrder(late: 90)]
public sealed class TankInfoManager : Component
{
    public TankInfo tankInfoTemplate = null!;

    /// <summary>For the local player's own tank, which shows no name.</summary>
    public TankInfo ownTankInfoTemplate = null!;

    private readonly LocalPlayerFollower _player = new();
    private readonly Dictionary<TankComponents.Tank, TankInfo> _activeInfo = [];
    private BehaviourRecycler<TankInfo> _tankInfoRecycler = null!;
    private BehaviourRecycler<TankInfo> _ownTankInfoRecycler = null!;
    private Camera? _camera;

    protected override void OnCreate()
    {
        _tankInfoRecycler = new(tankInfoTemplate);
        _ownTankInfoRecycler = new(ownTankInfoTemplate);
        _player.onControllerAdded = controller => controller.onProjectileHitTeammateTank += OnProjectileHitTeammateTank;
        _player.onControllerRemoved = controller => controller.onProjectileHitTeammateTank -= OnProjectileHitTeammateTank;
        _player.Begin();
        TankComponents.Tank.onTankAdded += OnTankAdded;
        TankComponents.Tank.onTankRemoved += OnTankRemoved;
        TakeEarlierTanks();
    }

    protected override void OnRemove()
    {
        _player.End();
        TankComponents.Tank.onTankAdded -= OnTankAdded;
        TankComponents.Tank.onTankRemoved -= OnTankRemoved;
    }

    private void TakeEarlierTanks()
    {
        var tanks = new List<TankComponents.Tank>();
        Scenes.FindAll(tanks);
        foreach (var tank in tanks)
            OnTankAdded(tank);
    }

    private void OnTankAdded(TankComponents.Tank tank)
    {
        if (_activeInfo.ContainsKey(tank))
            return;
        bool isOwn = _player.controller is { } controller && tank.IsOwner(controller.player);
        var info = (isOwn ? _ownTankInfoRecycler : _tankInfoRecycler).ActivateObject();
        info.tank = tank;
        info.transform.SetParent(transform, keepWorld: false);
        info.transform.localScale = System.Numerics.Vector3.One;
        _activeInfo[tank] = info;
    }

    private void OnTankRemoved(TankComponents.Tank tank)
    {
        if (_activeInfo.Remove(tank, out var info))
            info.recycler.DeactivateObject(info);
    }

    private void OnProjectileHitTeammateTank(TankComponents.Tank tank)
    {
        if (_activeInfo.TryGetValue(tank, out var info))
            info.ShowTeammateIndicator();
    }

    protected override void OnLateUpdate()
    {
        if (_player.controller is not { } controller)
            return;
        if (_camera == null || !_camera.isActive)
            _camera = Camera.main;
        if (_camera == null)
            return;
        foreach (var (_, info) in _activeInfo)
            info.UpdateTankInfo(_camera, (RectTransform)transform, controller.player);
    }
}
