using BackendPlatform.ServerModels;
using Game.TankPlayerTeamComponents;
using Game.TankPlayerTeamComponents.Messages;
using Social;

namespace Game;

/// <summary>
/// Up to four players who always see each other and cannot damage each other. The server manages the members, and the
/// team ends when the last one leaves.
/// </summary>
public sealed partial class TankPlayerTeam : NetworkWorldConnectionVisibleObject<TankPlayerTeam>, INetworkWorldConnectionVisibilityProvider
{
    public const int maxTeams = 64;
    public const int maxTeamSize = 4;

    /// <summary>The colour of teammates and their objects.</summary>
    public static readonly Color teammateColor = new(0, 180 / 255f, 1);

    /// <summary>The colour of everybody else.</summary>
    public static readonly Color enemyColor = new(1, 30 / 255f, 0);

    private const string settingsPath = "TeamSettings";

    public static event Action<TankPlayerTeam>? onTeamAdded;
    public static event Action<TankPlayerTeam>? onTeamRemoved;

    public event Action<TankPlayer.TankPlayerReference>? onPlayerAdded;
    public event Action<TankPlayer.TankPlayerReference>? onPlayerRemoved;

    /// <summary>Server only: a member destroyed another player's tank.</summary>
    public event Action? onPlayerDestroyedTank;

    /// <summary>Server only: a member's tank was destroyed.</summary>
    public event Action? onPlayerTankDestroyed;

    private static readonly Dictionary<int, TankPlayerTeam> _idSortedTeams = [];
    private static TankPlayerTeamSettings[] _settings = [];
    private static UniqueIndexProvider _teamIdProvider = null!;

    // Has room for twice the team size: when members are replaced in one frame, a client handles the additions before the removals.
    private readonly FiniteList<TankPlayer.TankPlayerReference> _players = new(2 * maxTeamSize);
    private readonly TankPlayerTeamConnectionVisibility _connectionVisibility = new();
    private readonly NetworkWorldIdMessageHandlerDelayed<Player> _addPlayerMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<Player> _removePlayerMessageHandler;
    private string? _name;
    private int _teamId; // selects name and icon; not the object's index

    public TankPlayerTeam()
    {
        _addPlayerMessageHandler = new(id, (message, _) => OnPlayerAdded(message));
        _removePlayerMessageHandler = new(id, (message, _) => OnPlayerRemoved(message));
        AddVisibilityProvider(_connectionVisibility);
    }

    /// <summary>
    /// The number of teams known to this peer; on the server all of them. Players are often more: from the third on, newcomers join an
    /// existing team.
    /// </summary>
    public static int teamCount => items?.Count ?? 0;

    public static TankPlayerTeam GetTeam(int index) => items![index];

    /// <summary>Null for a team that has ended or is not known on this peer.</summary>
    public static TankPlayerTeam? GetTankPlayerTeamForReference(TankPlayerTeamReference reference) =>
        _idSortedTeams.GetValueOrDefault(reference.teamId);

    public string? name => string.IsNullOrEmpty(_name) && settings is { } preset ? preset.localizedName : _name;
    public Sprite? icon => settings?.icon;
    public TankPlayerTeamSettings? settings => _teamId < _settings.Length ? _settings[_teamId] : null;

    /// <summary>The member who joined first.</summary>
    public TankPlayer.TankPlayerReference owner => GetPlayer(0);
    public int players => Math.Min(_players.Count, maxTeamSize);
    private bool full => players == maxTeamSize;

    public TankPlayer.TankPlayerReference GetPlayer(int index) => index >= 0 && index < players ? _players[index] : default;

    public bool ContainsPlayer(TankPlayer.TankPlayerReference player) => _players.IndexOf(player) >= 0;

    // Called by the match.

    internal static void OnNetworkWorldCreated()
    {
        InitializeStaticVariables();
        _settings = [.. Resources.LoadAll<TankPlayerTeamSettings>(settingsPath)];
        _teamIdProvider = new(maxTeams);
        TankPlayerTeamList.CreateTeamList();
        TankPlayer.onPlayerRemoved += OnTankPlayerRemoved;
        NetworkTransportManager.onConnectionDestroyedServer += OnConnectionDestroyedServer;
    }

    internal static void OnNetworkWorldDestroyed()
    {
        DestroyStaticVariables();
        _idSortedTeams.Clear();
        TankPlayerTeamList.DestroyTeamList();
        TankPlayer.onPlayerRemoved -= OnTankPlayerRemoved;
        NetworkTransportManager.onConnectionDestroyedServer -= OnConnectionDestroyedServer;
    }

    private static void OnTankPlayerRemoved(TankPlayer player)
    {
        if (NetworkTransportManager.isServer)
            RemoveTankPlayerFromTeam(player);
    }

    private static void OnConnectionDestroyedServer(NetworkTransportConnection connection, string? error)
    {
        for (var i = 0; i < teamCount; i++)
            GetTeam(i)._connectionVisibility.RemoveConnectionListener(connection);
    }

    private static void OnTeamAdded(TankPlayerTeam team)
    {
        _idSortedTeams[team.id.index] = team;
        TankPlayerTeamList.serverInstance?.AddTeam(team);
        Events.Raise(onTeamAdded, team);
    }

    private static void OnTeamRemoved(TankPlayerTeam team)
    {
        if (_idSortedTeams.GetValueOrDefault(team.id.index) == team)
            _idSortedTeams.Remove(team.id.index);
        TankPlayerTeamList.serverInstance?.RemoveTeam(team);
        Events.Raise(onTeamRemoved, team);
    }

    // Members, on the server.

    /// <summary>Returns the null reference when there are too many teams.</summary>
    private static TankPlayerTeamReference CreateTeamForPlayer(TankPlayer player)
    {
        if (teamsListFull || _idSortedTeams.Count >= maxTeams)
            return default;
        if (CreateItem(connection: null) is not { } team)
            return default;
        team._teamId = _teamIdProvider.GetNextIndex();
        team.AddToList(player);
        OnTeamAdded(team);
        return new(team);
    }

    private static bool AddTankPlayerToTeam(TankPlayer player, TankPlayerTeamReference reference) =>
        GetTankPlayerTeamForReference(reference) is { } team && team.AddPlayer(player);

    private static bool RemoveTankPlayerFromTeam(TankPlayer player) =>
        GetTankPlayerTeamForReference(player.team) is not { } team || team.RemovePlayer(player);

    /// <summary>
    /// The best team for a new player: the one with most friends, then the smallest. The null reference when the player
    /// should get a new team.
    /// </summary>
    private static TankPlayerTeamReference GetBestTankPlayerDefaultTeam(GetPlayerFriendsListResult? friendsResult)
    {
        if (_idSortedTeams.Count < 2)
            return default;
        var friendIds = GetConfirmedFriendIds(friendsResult);
        TankPlayerTeam? best = null;
        var mostFriends = 0;
        var fewestPlayers = maxTeamSize;
        for (var i = 0; i < teamCount; i++)
        {
            var team = GetTeam(i);
            if (team.id.removed || team.full)
                continue;
            var friends = team.GetFriendsCount(friendIds);
            if (friends < mostFriends || (friends == mostFriends && team.players >= fewestPlayers))
                continue;
            best = team;
            mostFriends = friends;
            fewestPlayers = team.players;
        }
        return new(best);
    }

    private static HashSet<string> GetConfirmedFriendIds(GetPlayerFriendsListResult? result)
    {
        var ids = new HashSet<string>();
        if (result is { error: false, friends: { } friends })
            foreach (var friend in friends)
                if (friend.tags?.Contains("confirmed") == true)
                    ids.Add(friend.playerId);
        return ids;
    }

    public int GetFriendsCount(HashSet<string> friendIds)
    {
        var friends = 0;
        for (var i = 0; i < _players.Count; i++)
            if (_players[i].userId is { Length: > 0 } userId && friendIds.Contains(userId))
                friends++;
        return friends;
    }

    public int GetFriendsCount(SocialUserLocal user)
    {
        int friends = 0;
        for (int i = 0; i < _players.Count; i++)
            if (_players[i].userId is { Length: > 0 } userId && user.friends[userId] != null)
                friends++;
        return friends;
    }

    private static void StartTankPlayerViewingTeam(TankPlayer player, TankPlayerTeamReference reference) =>
        GetTankPlayerTeamForReference(reference)?._connectionVisibility.AddConnectionListener(player.id.owner);

    private static void StopTankPlayerViewingTeam(TankPlayer player, TankPlayerTeamReference reference) =>
        GetTankPlayerTeamForReference(reference)?._connectionVisibility.RemoveConnectionListener(player.id.owner);

    private bool AddPlayer(TankPlayer player)
    {
        if (!id.localAuthority || full)
            return false;
        if (ContainsPlayer(new(player)))
        {
            Log.Info("Player Already In Team!");
            return false;
        }
        AddToList(player);
        // Clients handle additions first, and would then remove a player who leaves and returns in one frame.
        _removePlayerMessageHandler.CancelMessages(message => message.player == player);
        _addPlayerMessageHandler.QueueMessage().player = new(player);
        Events.Raise(onPlayerAdded, new(player));
        return true;
    }

    private void AddToList(TankPlayer player)
    {
        player.onDestroyedPlayerTank += RelayDestroyedPlayerTank;
        player.onTankDestroyedByPlayer += RelayTankDestroyedByPlayer;
        AddVisibilityProvider(player);
        _connectionVisibility.AddPlayer(player);
        _players.Add(new(player));
        if (player.team != new TankPlayerTeamReference(this))
            GetTankPlayerTeamForReference(player.team)?.RemovePlayer(player);
    }

    private bool RemovePlayer(TankPlayer player)
    {
        if (!id.localAuthority)
            return false;
        if (!ContainsPlayer(new(player)))
            return true;
        player.onDestroyedPlayerTank -= RelayDestroyedPlayerTank;
        player.onTankDestroyedByPlayer -= RelayTankDestroyedByPlayer;
        RemoveVisibilityProvider(player);
        _connectionVisibility.RemovePlayer(player);
        _players.Remove(new(player));
        _removePlayerMessageHandler.QueueMessage().player = new(player);
        Events.Raise(onPlayerRemoved, new(player));
        if (_players.Count == 0)
            End();
        return true;
    }

    private void End()
    {
        _teamIdProvider.ReleaseIndex(_teamId);
        OnTeamRemoved(this);
        DestroyItem(this);
    }

    private void RelayDestroyedPlayerTank(DestroyedPlayerTankInfo info) => Events.Raise(onPlayerDestroyedTank);

    private void RelayTankDestroyedByPlayer(DestroyedPlayerTankInfo info) => Events.Raise(onPlayerTankDestroyed);

    // Replication.

    /// <summary>Lets objects share this team's visibility.</summary>
    public bool IsConnectionVisible(NetworkTransportConnection connection) => IsVisibleToConnection(connection);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        NetworkWorldStringRegistry.WriteString(writer, connection, id.index, _name);
        writer.Write(_teamId, BitUtilities.GetBitsForValue(maxTeams), writeSign: false);
        writer.Write(_players.Count, BitUtilities.GetBitsForValue(maxTeamSize), writeSign: false);
        for (var i = 0; i < _players.Count; i++)
            TankPlayer.SerializeTankPlayerReference(writer, _players[i]);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _name = NetworkWorldStringRegistry.ReadString(reader, id.index);
        _teamId = reader.ReadInt(BitUtilities.GetBitsForValue(maxTeams), readSign: false);
        _players.Clear();
        for (var left = reader.ReadInt(BitUtilities.GetBitsForValue(maxTeamSize), readSign: false); left > 0; left--)
            _players.Add(TankPlayer.DeserializeTankPlayerReference(reader));
        OnTeamAdded(this);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        OnTeamRemoved(this);
    }

    /// <summary>
    /// The player may already be listed: one who joins in the frame in which the team comes into view is also part of its initial state,
    /// and one who returns at once was never removed. The latest is last, as on the server.
    /// </summary>
    private void OnPlayerAdded(TankPlayerTeamComponents.Messages.Player message)
    {
        bool isNew = !ContainsPlayer(message.player);
        _players.Remove(message.player);
        _players.Add(message.player);
        if (isNew)
            Events.Raise(onPlayerAdded, message.player);
    }

    private void OnPlayerRemoved(TankPlayerTeamComponents.Messages.Player message)
    {
        if (!ContainsPlayer(message.player))
            return;
        _players.Remove(message.player);
        Events.Raise(onPlayerRemoved, message.player);
    }
}
