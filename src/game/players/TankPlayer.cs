namespace Game;

/// <summary>
/// Somebody who plays this match: a name, a team, a chosen tank and, between two lives, something to look at. The server
/// has one for each connection, for its own user and for each computer player; clients know those whom they may see.
/// </summary>
public sealed partial class TankPlayer : TankPlayerTeam.TankPlayerInternal, INetworkWorldConnectionVisibilityProvider
{
    private const string defaultPlayerName = "Player";

    public static event Action<TankPlayer>? onPlayerAdded, onPlayerRemoved;

    public event Action? onTeamChanged;
    /// <summary>This player destroyed the tank of another one.</summary>
    public event Action<DestroyedPlayerTankInfo>? onDestroyedPlayerTank;
    /// <summary>This player's tank was destroyed, by whomever or whatever.</summary>
    public event Action<DestroyedPlayerTankInfo>? onTankDestroyedByPlayer;

    private static readonly Dictionary<int, TankPlayer> _idSortedPlayers = [], _connectionSortedPlayers = [];

    public string? name { get; private set; }
    /// <summary>The backend's hexadecimal id; without an account there is none, or "0" on a client.</summary>
    public string? userId { get; private set; }
    public TankPlayerTeam.TankPlayerTeamReference team { get; private set; }
    /// <summary>The level of the tank + 1; 0 without a tank.</summary>
    public int stars { get; private set; }
    /// <summary>An enemy's tank is on this player's screen.</summary>
    public bool spottedEnemy { get; private set; }
    public bool ownsTeam => team.owner == this;

    /// <summary>The players that this peer knows; on the server all.</summary>
    public static int playerCount => items?.Count ?? 0;
    public static TankPlayer GetPlayer(int index) => items![index];
    /// <summary>None for a player who has left or is not known here.</summary>
    public static TankPlayer? GetTankPlayerForReference(int playerId) => _idSortedPlayers.GetValueOrDefault(playerId);

    /// <summary>On the server.</summary>
    public static TankPlayer? GetTankPlayerForConnection(NetworkTransportConnection? connection) =>
        connection == null ? null : _connectionSortedPlayers.GetValueOrDefault(connection.id);

    internal static void OnNetworkWorldCreated()
    {
        InitializeStaticVariables();
        if (NetworkTransportManager.state == NetworkTransportManagerState.Host) CreateLocalPlayer();
        NetworkTransportManager.onConnectionCreatedServer += ServerConnections.OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer += ServerConnections.OnConnectionDestroyedServer;
    }

    internal static void OnNetworkWorldDestroyed()
    {
        DestroyStaticVariables();
        _idSortedPlayers.Clear();
        _connectionSortedPlayers.Clear();
        NetworkTransportManager.onConnectionCreatedServer -= ServerConnections.OnConnectionCreatedServer;
        NetworkTransportManager.onConnectionDestroyedServer -= ServerConnections.OnConnectionDestroyedServer;
    }

    /// <summary>Makes a player without a connection: the host's own user, or a computer player.</summary>
    public static void CreateLocalPlayer()
    {
        if (NetworkTransportManager.isServer) ServerConnections.OnConnectionCreatedServer(connection: null);
    }

    internal static void UpdatePlayers() { }

    private static void OnPlayerAdded(TankPlayer player)
    {
        _idSortedPlayers[player.id.index] = player;
        Events.Raise(onPlayerAdded, player);
    }

    private static void OnPlayerRemoved(TankPlayer player)
    {
        if (GetTankPlayerForReference(player.id.index) == player) _idSortedPlayers.Remove(player.id.index);
        Events.Raise(onPlayerRemoved, player);
    }

    public bool CreateTeam()
    {
        var created = CreateTeam(this);
        if (created.isNullReference) return false;
        OnTeamChanged(created);
        return true;
    }

    public bool JoinTeam(TankPlayerTeam.TankPlayerTeamReference joined)
    {
        if (!AddToTeam(this, joined)) return false;
        OnTeamChanged(joined);
        return true;
    }

    private void OnTeamChanged(TankPlayerTeam.TankPlayerTeamReference changed)
    {
        team = changed;
        Events.Raise(onTeamChanged);
    }

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim) => Events.Raise(onDestroyedPlayerTank, victim);
    private void OnTankDestroyedByPlayer(DestroyedPlayerTankInfo killer) => Events.Raise(onTankDestroyedByPlayer, killer);

    /// <summary>Whoever sees the player sees what is shown with it.</summary>
    public bool IsConnectionVisible(NetworkTransportConnection connection) => IsVisibleToConnection(connection);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        NetworkWorldStringRegistry.WriteUserId(writer, connection, id.index, userId);
        NetworkWorldStringRegistry.WriteString(writer, connection, id.index, name);
        TankPlayerTeam.SerializeTankPlayerTeamReference(writer, team);
        writer.Write((byte)stars);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        userId = NetworkWorldStringRegistry.ReadUserId(reader, id.index);
        name = NetworkWorldStringRegistry.ReadString(reader, id.index);
        team = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
        stars = reader.ReadByte();
        OnPlayerAdded(this);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        OnPlayerRemoved(this);
    }
}
