using System.Numerics;
using Game.TankPlayerComponents;

namespace Game;

/// <summary>
/// Somebody who plays this match: a name, a team, a chosen tank and, between two lives, something to look at. The server
/// has one for each connection, for its own user and for each computer player; clients know those whom they may see.
/// What a player wants to do happens at once on the server; elsewhere the same call asks the server for it.
/// </summary>
public sealed partial class TankPlayer
    : TankPlayerTeam.TankPlayerInternal,
        ICameraFollowTarget,
        INetworkWorldConnectionVisibilityProvider,
        ISpectateTarget
{
    public const int maxUpgradeLevel = 10;

    /// <summary>How far from what a player looks at a tank may appear; the view glides over no longer way.</summary>
    private const float maxSpectateSpawnRadius = 20;

    public static event Action<TankPlayer>? onPlayerAdded;
    public static event Action<TankPlayer>? onPlayerRemoved;

    public event Action? onTeamChanged;
    public event Action? onTankSettingsChanged;

    /// <summary>This player destroyed the tank of another one.</summary>
    public event Action<DestroyedPlayerTankInfo>? onDestroyedPlayerTank;

    /// <summary>This player's tank was destroyed, by whomever or whatever.</summary>
    public event Action<DestroyedPlayerTankInfo>? onTankDestroyedByPlayer;

    /// <summary>On the server.</summary>
    public event Action? onStarsChanged;
    public event Action<ISpectateTarget?>? onSpectateTargetChanged;
    public event Action<SpawnTankFailedReason>? onSpawnTankFailed;

    public string? name { get; private set; }

    /// <summary>The backend's hexadecimal id; without an account there is none, or "0" on a client.</summary>
    public string? userId { get; private set; }
    public TankPlayerTeam.TankPlayerTeamReference team { get; private set; }
    public bool ownsTeam => team.owner == this;

    /// <summary>The null reference between two lives.</summary>
    public PlayerTank.PlayerTankReference tank { get; private set; }

    /// <summary>The level of the tank + 1; 0 without a tank.</summary>
    public int stars { get; private set; }

    /// <summary>Reported by the owner.</summary>
    public int upgradeLevel { get; private set; }

    private static readonly Dictionary<int, TankPlayer> _idSortedPlayers = [];
    private static readonly Dictionary<int, TankPlayer> _connectionSortedPlayers = [];

    private readonly MessageHandlers _messages;
    private readonly Spectating _spectating;
    private readonly TankLifecycle _tankLifecycle;
    private readonly TeamMembership _membership;
    private Settings.Tank? _tankSettings;
    private bool _spottedEnemy;
    private readonly double _creationTime = Time.time;

    public TankPlayer()
    {
        _messages = new(this);
        _spectating = new(this);
        _tankLifecycle = new(this);
        _membership = new(this);
    }

    /// <summary>The players that this peer knows; on the server all.</summary>
    public static int playerCount => items?.Count ?? 0;

    public static TankPlayer GetPlayer(int index) => items![index];

    /// <summary>None for a player who has left or is not known here.</summary>
    public static TankPlayer? GetTankPlayerForReference(int playerId) => _idSortedPlayers.GetValueOrDefault(playerId);

    /// <summary>On the server.</summary>
    public static TankPlayer? GetTankPlayerForConnection(NetworkTransportConnection? connection) =>
        connection == null ? null : _connectionSortedPlayers.GetValueOrDefault(connection.id);

    private bool isRegistered => GetTankPlayerForReference(id.index) == this;

    // The world's hooks.

    internal static void OnNetworkWorldCreated()
    {
        NetworkWorldId.SetPositionProvider(new TankPlayerPositionProvider());
        InitializeStaticVariables();
        if (NetworkTransportManager.state == NetworkTransportManagerState.Host)
            CreateLocalPlayer();
        NetworkTransportManager.onConnectionCreatedServer += ServerConnections.OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer += ServerConnections.OnConnectionDestroyedServer;
        PlayerTank.onTankDestroyedServer += TankLifecycle.OnTankDestroyedServer;
        PlayerTank.onTankLevelUpServer += TankLifecycle.OnTankLevelUpServer;
    }

    internal static void OnNetworkWorldDestroyed()
    {
        DestroyStaticVariables();
        _idSortedPlayers.Clear();
        _connectionSortedPlayers.Clear();
        NetworkTransportManager.onConnectionCreatedServer -= ServerConnections.OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer -= ServerConnections.OnConnectionDestroyedServer;
        PlayerTank.onTankDestroyedServer -= TankLifecycle.OnTankDestroyedServer;
        PlayerTank.onTankLevelUpServer -= TankLifecycle.OnTankLevelUpServer;
    }

    internal static void UpdatePlayers()
    {
        for (var i = 0; i < playerCount; i++)
            GetPlayer(i)._spectating.Update();
        if (NetworkTransportManager.isServer)
            ServerConnections.RemoveGhost();
    }

    /// <summary>Makes a player without a connection: the host's own user, or a computer player.</summary>
    public static void CreateLocalPlayer()
    {
        if (NetworkTransportManager.isServer)
            ServerConnections.OnConnectionCreatedServer(connection: null);
    }

    private static void OnPlayerAdded(TankPlayer player)
    {
        _idSortedPlayers[player.id.index] = player;
        Events.Raise(onPlayerAdded, player);
    }

    private static void OnPlayerRemoved(TankPlayer player)
    {
        if (player.isRegistered)
            _idSortedPlayers.Remove(player.id.index);
        Events.Raise(onPlayerRemoved, player);
        player.tank = default; // its number will name another tank
    }

    /// <summary>Clients learn the name when the player comes into their view.</summary>
    public void SetName(string value)
    {
        if (id.localAuthority)
            name = value;
    }

    /// <summary>Tells the server that somebody is there.</summary>
    public void SendStopIdlingRequest()
    {
        if (!id.localAuthority)
            _messages.stopIdling.QueueMessage();
    }

    // The player's tank.

    /// <summary>The chosen tank. It stays as it is while the player drives.</summary>
    public Settings.Tank? tankSettings
    {
        get => _tankSettings;
        set
        {
            if (value == null || value == _tankSettings || !canChangeTankSettings)
                return;
            if (!id.localAuthority)
            {
                _messages.changeTankSettings.QueueMessage().settings = value;
                return;
            }
            SetTankSettings(value);
            _messages.setTankSettings.QueueMessage().settings = value;
        }
    }

    public bool canChangeTankSettings => tank.isNullReference;
    public bool canBeSpectated => !tank.isNullReference;

    /// <summary>In seconds; never below 0.</summary>
    public float timeUntilNextRespawn => _tankLifecycle.timeUntilNextRespawn;

    /// <summary>Whether the player may appear there now, as far as this peer knows.</summary>
    public bool MaySpawn(Vector2 place) => _tankLifecycle.MaySpawn(place);

    /// <summary>False when the player may not appear there, or not yet. The server may still refuse it.</summary>
    /// <param name="force">Whatever the place and the time.</param>
    public bool SpawnTank(float x, float y, bool force = false) => _tankLifecycle.SpawnTank(x, y, force);

    public void SelfDestructTank()
    {
        if (id.localAuthority)
            tank.SelfDestruct();
        else
            _messages.selfDestructTank.QueueMessage();
    }

    /// <summary>What the player owns has changed; the next tank follows it.</summary>
    public void RefreshUserData()
    {
        if (id.localAuthority)
            _tankLifecycle.ForgetPlayerData();
        else
            _messages.refreshUserData.QueueMessage();
    }

    public void SetUpgradeLevel(int level)
    {
        upgradeLevel = level;
        if (!id.localAuthority)
            _messages.changeTankUpgradeLevel.QueueMessage().upgradeLevel = level;
    }

    public int GetUpgradeLevelForTankSettings(Settings.Tank settings) => _tankLifecycle.GetUpgradeLevel(settings);

    private void SetTankSettings(Settings.Tank? settings)
    {
        _tankSettings = settings;
        Events.Raise(onTankSettingsChanged);
    }

    // The player's team.

    /// <summary>False when there are too many teams.</summary>
    public bool CreateTeam() => _membership.CreateTeam();

    /// <summary>False when the team is full or has ended.</summary>
    public bool JoinTeam(TankPlayerTeam.TankPlayerTeamReference joined) => _membership.JoinTeam(joined);

    /// <summary>False without a team.</summary>
    public bool LeaveTeam() => _membership.LeaveTeam();

    /// <summary>Shows this player's connection the list of all teams.</summary>
    public void StartViewingTeamsList() => _membership.StartViewingTeamsList();

    public void StopViewingTeamsList() => _membership.StopViewingTeamsList();

    /// <summary>Shows this player's connection a team and its members.</summary>
    public void StartViewingTeam(TankPlayerTeam.TankPlayerTeamReference viewed) => _membership.StartViewingTeam(viewed);

    public void StopViewingTeam(TankPlayerTeam.TankPlayerTeamReference viewed) => _membership.StopViewingTeam(viewed);

    private void SetTeam(TankPlayerTeam.TankPlayerTeamReference changed)
    {
        team = changed;
        Events.Raise(onTeamChanged);
    }

    // What the player sees.

    /// <summary>Where the player looks: at the own tank, or at what is watched between two lives.</summary>
    public Vector2 position => new(_spectating.position.X, _spectating.position.Y);
    public ISpectateTarget? currentSpectateTarget => _spectating.target;

    public Vector3 cameraFollowPosition => _spectating.position;

    /// <summary>The position is smooth by itself.</summary>
    public Vector3 cameraFollowVelocity => default;
    public float cameraFollowRadius => 1.05f;

    /// <summary>Only between two lives, and only at somebody who has a tank.</summary>
    public void SpectatePlayer(TankPlayerReference watched) => _spectating.SpectatePlayer(watched);

    public void SpectateRandomSpawnPoint() => _spectating.SpectateRandomSpawnPoint();

    /// <summary>A teammate who has a tank, or else a spawn point.</summary>
    public void SpectateBestTarget() => _spectating.SpectateBestTarget();

    /// <summary>An enemy's tank is on this player's screen; only the owner knows.</summary>
    public bool spottedEnemy
    {
        get => _spottedEnemy;
        set
        {
            if (value == _spottedEnemy)
                return;
            _spottedEnemy = value;
            if (id.localAuthority)
                _messages.setSpottedEnemy.QueueMessage().spottedEnemy = value;
            else
                _messages.changeSpottedEnemy.QueueMessage().spottedEnemy = value;
        }
    }

    /// <summary>None without a tank.</summary>
    public Transform? transform => tank.transform;

    public bool IsValidSpawnPointForPlayer(TankPlayer player) => player != this && player.team == team;

    // Who sees the player, and what they learn.

    /// <summary>Whoever sees the player sees what is shown with it.</summary>
    public bool IsConnectionVisible(NetworkTransportConnection connection) => IsVisibleToConnection(connection);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        NetworkWorldStringRegistry.WriteUserId(writer, connection, id.index, userId);
        NetworkWorldStringRegistry.WriteString(writer, connection, id.index, name);
        Settings.Tank.WriteTankSettings(writer, tankSettings);
        TankPlayerTeam.SerializeTankPlayerTeamReference(writer, team);
        PlayerTank.PlayerTankReference.SerializeTankReference(writer, tank);
        writer.Write((byte)stars);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        userId = NetworkWorldStringRegistry.ReadUserId(reader, id.index);
        name = NetworkWorldStringRegistry.ReadString(reader, id.index);
        _tankSettings = Settings.Tank.ReadTankSettings(reader);
        team = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
        tank = PlayerTank.PlayerTankReference.DeserializeTankReference(reader);
        stars = reader.ReadByte();
        OnPlayerAdded(this);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        OnPlayerRemoved(this);
    }

    /// <summary>Players are told of what happens around the place where they look.</summary>
    private sealed class TankPlayerPositionProvider : INetworkWorldPositionProvider
    {
        public Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            GetTankPlayerForConnection(connection)?.position ?? default;
    }
}
