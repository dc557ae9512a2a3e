/*
 * Pairs each tank with a recycled nameplate, from the tank's arrival until its removal, and
 * updates them all late in each frame. That update also collects where the visible tanks are on
 * the canvas. Panels of the HUD read these places through IsTankBehind, so they have to run after
 * this component, as PanelFade does with its later call order.
 */
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Creates a nameplate with a health bar for every tank, and keeps it over the tank.</summary>
[CallOrder(late: 90)]
public sealed class TankInfoManager : Component
{
    public TankInfo tankInfoTemplate = null!;

    /// <summary>For the local player's own tank, which shows no name.</summary>
    public TankInfo ownTankInfoTemplate = null!;

    private const float tankRadius = 24; // on the screen: a little less than it is

    /// <summary>
    /// Static, so that a panel can ask without a reference to the manager.
    /// </summary>
    private static readonly List<Vector2> _shownTanks = []; // their places on the canvas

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
        // Comes after the subscription, so that no tank is missed between the two; OnTankAdded
        // ignores one that it already has. The follower has begun by now, because OnTankAdded asks
        // it for the local player.
        TakeEarlierTanks();
    }

    protected override void OnRemove()
    {
        _player.End();
        TankComponents.Tank.onTankAdded -= OnTankAdded;
        TankComponents.Tank.onTankRemoved -= OnTankRemoved;
        // The static list outlives this component, and old places would keep panels faded.
        _shownTanks.Clear();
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
        // Decided once, when the tank is added. Without a local controller at that moment, the
        // tank gets the ordinary nameplate.
        bool isOwn = _player.controller is { } controller && tank.IsOwner(controller.player);
        var info = (isOwn ? _ownTankInfoRecycler : _tankInfoRecycler).ActivateObject();
        info.tank = tank;
        info.transform.SetParent(transform, keepWorld: false);
        info.transform.localScale = Vector3.One;
        _activeInfo[tank] = info;
    }

    private void OnTankRemoved(TankComponents.Tank tank)
    {
        // There are two recyclers, so the nameplate itself tells which one it goes back to.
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
        // Looks for the main camera again only when the known one is gone or inactive.
        if (_camera == null || !_camera.isActive)
            _camera = Camera.main;
        if (_camera == null)
            return;
        _shownTanks.Clear();
        foreach (var (tank, info) in _activeInfo)
        {
            info.UpdateTankInfo(_camera, (RectTransform)transform, controller.player);
            // UpdateTankInfo has just set activeSelf, which is false only for a tank away from the
            // screen. One that stands still hides just the inner part of its nameplate, so it
            // still counts here.
            if (info.sceneObject.activeSelf && !tank.invisible)
                _shownTanks.Add(info.transform.position.AsVector2());
        }
    }

    /// <summary>Whether this part of the screen covers a tank. Invisible ones do not count, or they would be given away.</summary>
    public static bool IsTankBehind(RectTransform panel)
    {
        // Grows the panel by the tank's radius on each side, so that a tank counts as soon as its
        // edge is covered: a panel from 100 to 300 takes in centres from 76 to 324.
        var min = panel.ToWorld(new(panel.rect.min, 0)).AsVector2() - new Vector2(tankRadius);
        var max = panel.ToWorld(new(panel.rect.max, 0)).AsVector2() + new Vector2(tankRadius);
        // Clamping leaves a point unchanged only if it lies within the bounds, edges included.
        foreach (var place in _shownTanks)
            if (Vector2.Clamp(place, min, max) == place)
                return true;
        return false;
    }
}
