using System.Numerics;
using Game.TankPlayerComponents;
using Social;

namespace Game;

/// <summary>
/// A player of this match: name, team, selected tank and spectate target. The server has one for each connection, for a
/// host's own user and for each computer player; clients only know the players that they may see. Calls take effect at
/// once on the server; on a client they send a request to it.
/// </summary>
public sealed partial class TankPlayer
    : TankPlayerTeam.TankPlayerInternal,
        ICameraFollowTarget,
        INetworkWorldConnectionVisibilityProvider,
        ISpectateTarget
{
    public const int maxUpgradeLevel = 10;

    /// <summary>The most players that a match can count. What a server admits is <see cref="SkirmoraServerVars.maxPlayers"/>.</summary>
    public const int maxPlayers = 100;

    /// <summary>
    /// How far from the spectate target a tank may spawn. It is also the longest distance over which the view moves
    /// smoothly.
    /// </summary>
    private const float maxSpectateSpawnRadius = 20;
    private const float defaultCameraFollowRadius = 1.05f;

    public static event Action<TankPlayer>? onPlayerAdded;
    public static event Action<TankPlayer>? onPlayerRemoved;

    public event Action? onTeamChanged;
    public event Action? onTankSettingsChanged;

    /// <summary>This player destroyed another player's tank.</summary>
    public event Action<DestroyedPlayerTankInfo>? onDestroyedPlayerTank;

    /// <summary>This player's tank was destroyed, by anyone or anything.</summary>
    public event Action<DestroyedPlayerTankInfo>? onTankDestroyedByPlayer;

    /// <summary>Server only.</summary>
    public event Action? onStarsChanged;

    /// <summary>A chest or engram that the player has won arrives at the tank. Owner only.</summary>
    public event Action<Drops.Chest>? onChestCollected;
    public event Action<Engram>? onEngramCollected;
    public event Action<ISpectateTarget?>? onSpectateTargetChanged;
    public event Action<SpawnTankFailedReason>? onSpawnTankFailed;

    public string? name { get; private set; }

    /// <summary>The backend's hexadecimal player id. Without an account it is null, or "0" on a client.</summary>
    public string? userId { get; private set; }
    public TankPlayerTeam.TankPlayerTeamReference team { get; private set; }
    public bool ownsTeam => team.owner == this;

    /// <summary>The null reference while the player has no tank.</summary>
    public PlayerTank.PlayerTankReference tank { get; private set; }

    /// <summary>The tank's level + 1; 0 without a tank.</summary>
    public int stars { get; private set; }

    /// <summary>The tank's upgrade level, as reported by the owner.</summary>
    public int upgradeLevel { get; private set; }

    private static readonly Dictionary<int, TankPlayer> _idSortedPlayers = [];
    private static readonly Dictionary<int, TankPlayer> _connectionSortedPlayers = [];

    private readonly MessageHandlers _messages;
    private readonly Spectating _spectating;
    private readonly TankLifecycle _tankLifecycle;
    private readonly TeamMembership _membership;
    private readonly ServerAccount _account;
    private readonly Rewards _rewards;
    private Settings.Tank? _tankSettings;
    private bool _spottedEnemy;
    private readonly double _creationTime = Time.time;

    public TankPlayer()
    {
        _messages = new(this);
        _spectating = new(this);
        _tankLifecycle = new(this);
        _membership = new(this);
        _account = new(this);
        _rewards = new(this);
    }

    /// <summary>The number of players known to this peer; on the server all of them.</summary>
    public static int playerCount => items?.Count ?? 0;

    public static TankPlayer GetPlayer(int index) => items![index];

    /// <summary>Null for a player who has left or is not known on this peer.</summary>
    public static TankPlayer? GetTankPlayerForReference(int playerId) => _idSortedPlayers.GetValueOrDefault(playerId);

    /// <summary>Server only.</summary>
    public static TankPlayer? GetTankPlayerForConnection(NetworkTransportConnection? connection) =>
        connection == null ? null : _connectionSortedPlayers.GetValueOrDefault(connection.id);

    private bool isRegistered => GetTankPlayerForReference(id.index) == this;

    // Called by the match.

    internal static void OnNetworkWorldCreated()
    {
        NetworkWorldId.SetPositionProvider(new TankPlayerPositionProvider());
        InitializeStaticVariables();
        if (NetworkTransportManager.state == NetworkTransportManagerState.Host)
            CreateHostPlayer();
        NetworkTransportManager.onConnectionCreatedServer += ServerConnections.OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer += ServerConnections.OnConnectionDestroyedServer;
        PlayerTank.onTankDestroyedServer += TankLifecycle.OnTankDestroyedServer;
        PlayerTank.onTankLevelUpServer += TankLifecycle.OnTankLevelUpServer;
        PlayerTank.onTankDamagedServer += Rewards.OnTankDamagedServer;
        DestructibleStaticObject.onDestructibleObjectDamagedServer += Rewards.OnDestructibleObjectDamagedServer;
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
        PlayerTank.onTankDamagedServer -= Rewards.OnTankDamagedServer;
        DestructibleStaticObject.onDestructibleObjectDamagedServer -= Rewards.OnDestructibleObjectDamagedServer;
    }

    internal static void UpdatePlayers()
    {
        for (var i = 0; i < playerCount; i++)
            GetPlayer(i)._spectating.Update();
        if (NetworkTransportManager.isServer)
            ServerConnections.RemoveGhost();
    }

    private static void CreateHostPlayer()
    {
        CreateLocalPlayer();
        if (playerCount > 0 && !string.IsNullOrEmpty(SocialUser.localUser.name))
            GetPlayer(0).SetName(SocialUser.localUser.name);
    }

    /// <summary>Creates a player without a connection: the host's own user, or a computer player.</summary>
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
        player.tank = default; // its index will be reused for another tank
    }

    /// <summary>Clients receive the name when the player comes into their view.</summary>
    public void SetName(string value)
    {
        if (id.localAuthority)
            name = value;
    }

    /// <summary>For a handler of that message, which players do not have.</summary>
    public void OnSetNameMessageCreated(Messages.SetName message) => message.id = id;

    /// <summary>Tells the server that the user is not idle.</summary>
    public void SendStopIdlingRequest()
    {
        if (!id.localAuthority)
            _messages.stopIdling.QueueMessage();
    }

    // The player's tank.

    /// <summary>The selected tank. It cannot be changed while the player has a tank.</summary>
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

    /// <summary>In seconds, at least 0.</summary>
    public float timeUntilNextRespawn => _tankLifecycle.timeUntilNextRespawn;

    /// <summary>Whether the player may spawn there now, as far as this peer knows.</summary>
    public bool MaySpawn(Vector2 place) => _tankLifecycle.MaySpawn(place);

    /// <summary>The place where the player may spawn now that is nearest to this one. Null if there is none near it.</summary>
    public Vector2? FindSpawnPlace(Vector2 wanted) => _tankLifecycle.FindSpawnPlace(wanted);

    /// <summary>Returns false when the player may not spawn there, or not yet. The server may still refuse.</summary>
    /// <param name="force">Skips the checks of position and respawn delay.</param>
    public bool SpawnTank(float x, float y, bool force = false) => _tankLifecycle.SpawnTank(x, y, force);

    public void SelfDestructTank()
    {
        if (id.localAuthority)
            tank.SelfDestruct();
        else
            _messages.selfDestructTank.QueueMessage();
    }

    /// <summary>The player's inventory has changed; it is loaded again for the next tank.</summary>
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

    public int GetUpgradeLevelForTankSettings(Settings.Tank settings) => _account.GetUpgradeLevel(settings);

    /// <summary>Shows the emoji above the tank, if the player owns it.</summary>
    public void UseEmoji(EmojiSettings? emoji)
    {
        if (emoji == null || tank.isNull)
            return;
        if (!id.localAuthority)
            _messages.useEmoji.QueueMessage().emoji = emoji;
        else if (_account.Owns(emoji))
            tank.UseEmoji(emoji);
    }

    /// <summary>The player has won a chest there. It flies to the tank, if there is one.</summary>
    public void DropChest(Drops.Chest chest, float x, float y) =>
        ThrowReward(chest.inGameDrop, new(x, y), () => Events.Raise(onChestCollected, chest));

    private void DropEngram(Engram engram, float x, float y) =>
        ThrowReward(engram.inGameDrop, new(x, y), () => Events.Raise(onEngramCollected, engram));

    private void ThrowReward(InGameDrop? template, Vector2 position, Action onCollected)
    {
        if (tank.transform is not { } target)
            return;
        int effectId = EffectsManager.instance.GetEffectId(template);
        if (EffectsManager.instance.CreateEffect(effectId, new(position, 0)) is InGameDrop reward)
            reward.Drop(target, onCollected);
        else
            onCollected();
    }

    private void SetTankSettings(Settings.Tank? settings)
    {
        _tankSettings = settings;
        Events.Raise(onTankSettingsChanged);
    }

    // The player's team.

    /// <summary>Returns false when there are too many teams.</summary>
    public bool CreateTeam() => _membership.CreateTeam();

    /// <summary>Returns false when the team is full or no longer exists.</summary>
    public bool JoinTeam(TankPlayerTeam.TankPlayerTeamReference joined) => _membership.JoinTeam(joined);

    /// <summary>Returns false when the player has no team.</summary>
    public bool LeaveTeam() => _membership.LeaveTeam();

    /// <summary>Makes the list of all teams visible to this player.</summary>
    public void StartViewingTeamsList() => _membership.StartViewingTeamsList();

    public void StopViewingTeamsList() => _membership.StopViewingTeamsList();

    /// <summary>Makes a team and its members visible to this player.</summary>
    public void StartViewingTeam(TankPlayerTeam.TankPlayerTeamReference viewed) => _membership.StartViewingTeam(viewed);

    public void StopViewingTeam(TankPlayerTeam.TankPlayerTeamReference viewed) => _membership.StopViewingTeam(viewed);

    private void SetTeam(TankPlayerTeam.TankPlayerTeamReference changed)
    {
        team = changed;
        Events.Raise(onTeamChanged);
    }

    // Spectating.

    /// <summary>What the player looks at: the own tank, or the spectate target.</summary>
    public Vector2 position => _spectating.position.AsVector2();
    public ISpectateTarget? currentSpectateTarget => _spectating.target;

    public Vector3 cameraFollowPosition => _spectating.position;

    /// <summary>Zero, because the position is already smoothed.</summary>
    public Vector3 cameraFollowVelocity => default;
    public float cameraFollowRadius => defaultCameraFollowRadius;

    /// <summary>Only works while this player has no tank and the other one has.</summary>
    public void SpectatePlayer(TankPlayerReference watched) => _spectating.SpectatePlayer(watched);

    public void SpectateRandomSpawnPoint() => _spectating.SpectateRandomSpawnPoint();

    /// <summary>Spectates a teammate who has a tank, or else a spawn point.</summary>
    public void SpectateBestTarget() => _spectating.SpectateBestTarget();

    /// <summary>For the owner of a spectate target that is gone. Today's targets need no call: the player notices by itself.</summary>
    public void OnViewTargetLost()
    {
        if (id.localAuthority)
            SpectateBestTarget();
    }

    /// <summary>Whether an enemy's tank is on this player's screen. Determined by the owner's client.</summary>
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

    /// <summary>Null while the player has no tank.</summary>
    public Transform? transform => tank.transform;

    public bool IsValidSpawnPointForPlayer(TankPlayer player) => player != this && player.team == team;

    // Replication.

    /// <summary>Lets objects share this player's visibility.</summary>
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

    /// <summary>Interest management centres on the position that each player looks at.</summary>
    private sealed class TankPlayerPositionProvider : INetworkWorldPositionProvider
    {
        public Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            GetTankPlayerForConnection(connection)?.position ?? default;
    }
}
