using System.Numerics;
using Game.ObjectiveIndicatorComponents.Messages;

namespace Game;

/// <summary>
/// Tells a player's teammates where the player's tank is and how it fares. It has its own copy of position and health, because the
/// tank itself may be out of their sight.
/// </summary>
public sealed class TankObjectiveIndicator : ObjectiveIndicator<TankObjectiveIndicator>
{
    internal const int normalizedTankHealthBits = 8;

    /// <summary>A tank counts as seen when this much of it is on the screen, in world units.</summary>
    private const float tankVisibleRadius = 1;

    public float updateInterval = 0.1f;

    /// <summary>Health in relation to the tank's maximum.</summary>
    public float normalizedTankHealth { get; private set; }

    // When something last happened to the tank. Long ago at first.
    public NetworkTime lastTankDamagedTime { get; private set; }
    public NetworkTime lastTankHealedTime { get; private set; }
    public NetworkTime lastTankCollectedResourcesTime { get; private set; }

    /// <summary>The tank's position, interpolated on clients.</summary>
    public Vector2 position { get; private set; }

    public TankPlayer.TankPlayerReference player => _player;
    public override string? displayName => _player.name;
    public override Color displayColor => Color.white;
    public bool spottedEnemy => _player.spottedEnemy;

    /// <summary>Where clients believe the tank to be: they add up rounded steps. On a client, the end of the last step received.</summary>
    internal Vector2 lastSyncedPosition;

    private NetworkWorldIdMessageHandlerInterpolated<UpdatePlayerPosition> _updatePlayerDirectionMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<UpdateTankHealth> _updateTankHealthMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<CollectResources> _collectResourcesMessageHandler = null!;
    private PlayerTank? _tank; // null on clients
    private TankPlayer.TankPlayerReference _player;
    private Vector2 _positionBeforeStep;
    private double _nextUpdateTime;
    private int _lastTankHealth;

    /// <summary>Creates the message handlers. Messages are written in this order, so it must be the same on all peers.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        AddVisibilityProvider(new TankObjectiveIndicatorVisibilityProvider(this));
        _updatePlayerDirectionMessageHandler = new(id, OnPlayerPositionInterpolated, OnPlayerPositionMessageCreated);
        _updateTankHealthMessageHandler = new(id, OnTankHealthUpdated);
        _collectResourcesMessageHandler = new(id, OnCollectResources);
    }

    /// <summary>Called on the server after the marker was made.</summary>
    public void Create(PlayerTank tank)
    {
        _tank = tank;
        _player = tank.player;
        tank.onCollectResources += OnTankCollectResources;
        _lastTankHealth = tank.health;
        position = lastSyncedPosition = tank.localPosition;
        normalizedTankHealth = GetNormalizedHealth(tank);
    }

    public override void OnActivate()
    {
        lastTankDamagedTime = lastTankHealedTime = lastTankCollectedResourcesTime = NetworkTime.longAgo;
        base.OnActivate();
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        if (_tank is { } tank)
            tank.onCollectResources -= OnTankCollectResources;
        _tank = null;
        _player = default;
    }

    protected override void OnUpdate()
    {
        if (!localAuthority || _tank == null)
            return;
        position = _tank.localPosition;
        if (Time.time >= _nextUpdateTime)
            SendPosition();
        if (_tank.health != _lastTankHealth)
            SendHealth(_tank);
    }

    private void SendPosition()
    {
        _nextUpdateTime = Time.time + updateInterval;
        _positionBeforeStep = lastSyncedPosition;
        lastSyncedPosition += UpdatePlayerPosition.Round(position - lastSyncedPosition);
        UpdatePlayerPosition message = _updatePlayerDirectionMessageHandler.QueueMessage();
        message.lastSyncedPosition = _positionBeforeStep;
        message.position = lastSyncedPosition;
    }

    private void SendHealth(PlayerTank tank)
    {
        if (tank.health > _lastTankHealth)
            lastTankHealedTime = NetworkTime.now;
        else
            lastTankDamagedTime = NetworkTime.now;
        _lastTankHealth = tank.health;
        normalizedTankHealth = GetNormalizedHealth(tank);
        _updateTankHealthMessageHandler.QueueMessage().normalizedHealth = normalizedTankHealth;
    }

    private void OnTankCollectResources()
    {
        lastTankCollectedResourcesTime = NetworkTime.now;
        _collectResourcesMessageHandler.QueueMessage();
    }

    private static float GetNormalizedHealth(PlayerTank tank) =>
        tank.stats.maxHealth > 0 ? Math.Clamp((float)tank.health / tank.stats.maxHealth, 0, 1) : 0;

    private void OnPlayerPositionMessageCreated(UpdatePlayerPosition message) => message.indicator = this;

    private void OnPlayerPositionInterpolated(UpdatePlayerPosition first, UpdatePlayerPosition? second, float share) =>
        position = second == null ? first.position : Vector2.Lerp(first.position, second.position, share);

    private void OnTankHealthUpdated(UpdateTankHealth message, float lateness)
    {
        if (message.normalizedHealth < normalizedTankHealth)
            lastTankDamagedTime = NetworkTime.now - lateness;
        else if (message.normalizedHealth > normalizedTankHealth)
            lastTankHealedTime = NetworkTime.now - lateness;
        normalizedTankHealth = message.normalizedHealth;
    }

    private void OnCollectResources(CollectResources message, float lateness) =>
        lastTankCollectedResourcesTime = NetworkTime.now - lateness;

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        TankPlayer.SerializeTankPlayerReference(writer, _player);
        // A step that is queued in this frame follows the state, also to those who have just begun to see the marker.
        Vector2 start = _updatePlayerDirectionMessageHandler.hasQueuedMessages ? _positionBeforeStep : lastSyncedPosition;
        writer.Write(start.X);
        writer.Write(start.Y);
        writer.Write(normalizedTankHealth, maxValue: 1, normalizedTankHealthBits, writeSign: false);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _player = TankPlayer.DeserializeTankPlayerReference(reader);
        lastSyncedPosition.X = reader.ReadFloat();
        lastSyncedPosition.Y = reader.ReadFloat();
        position = lastSyncedPosition;
        normalizedTankHealth = reader.ReadFloat(maxValue: 1, normalizedTankHealthBits, readSign: false);
    }

    public override Vector2 GetDirectionToPlayer(TankPlayer? player)
    {
        if (player == null)
            return default;
        if (_player.tank.transform is { } tank)
            return Maths.Normalize(tank.position.AsVector2() - player.position);
        return !localAuthority && player.id.localOwner ? Maths.Normalize(position - player.position) : default;
    }

    public override bool ShowOnHUD(Camera camera, TankPlayer player)
    {
        if (player.team != _player.team)
            return false;
        if (_player.tank.transform is not { } tank)
            return true;
        if (FloorRaycast.Find(camera, Input.screenSize / 2) is not { } middle)
            return true;
        Vector3 nearest = tank.position + Maths.Normalize(new Vector3(middle, 0) - tank.position) * tankVisibleRadius;
        return !IsOnScreen(camera, nearest);
    }

    /// <summary>Only the teammates see it, without the player.</summary>
    private sealed class TankObjectiveIndicatorVisibilityProvider(TankObjectiveIndicator indicator)
        : INetworkWorldConnectionVisibilityProvider
    {
        public bool IsConnectionVisible(NetworkTransportConnection connection) =>
            TankPlayer.GetTankPlayerForConnection(connection) is { } viewer
            && indicator._player != viewer
            && indicator._player.team == viewer.team;

        public void AddViewers(NetworkWorldViewers viewers)
        {
            TankPlayerTeam.TankPlayerTeamPlayersList members = indicator._player.team.players;
            for (int i = 0; i < members.Count; i++)
                if (members[i] != indicator._player && members[i].owner is { } connection)
                    viewers.Add(connection);
        }
    }
}
