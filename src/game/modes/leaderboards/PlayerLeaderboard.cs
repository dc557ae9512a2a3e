/*
 * Keeps one data record per participating player and passes its arrival, departure and rank
 * changes on to the inherited leaderboard methods. With local authority, the player events create
 * and destroy the records, and score changes trigger a new ranking. Other peers follow the events
 * of the replicated data instead. Both paths fill the same record store, which answers the lookups
 * by player.
 */
namespace Game.LeaderboardComponents;

/// <summary>A leaderboard of players.</summary>
public abstract class PlayerLeaderboard<T> : Leaderboard
    where T : LeaderboardPlayerData<T>, new()
{
    private readonly ParticipantRecords<T> _leaderboardPlayerData = new();

    protected override void OnStart()
    {
        if (localAuthority)
            BeginServer();
        else
            BeginClient();
    }

    private void BeginServer()
    {
        TankPlayer.onPlayerAdded += OnPlayerAdded;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
        RankedParticipantData<T>.onParticipantScoreChangedServer += OnLeaderboardPlayerDataScoreChangedServer;
        // Players who were there before the subscription raise no event here, so they go through
        // the same handler by hand.
        for (int i = 0; i < TankPlayer.playerCount; i++)
            OnPlayerAdded(TankPlayer.GetPlayer(i));
    }

    private void BeginClient()
    {
        RankedParticipantData<T>.onParticipantDataCreatedClient += OnPlayerDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient += OnPlayerDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient += OnParticipantRankUpdatedClient;
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        // The events are static and would keep calling a removed leaderboard. Both roles' handlers
        // are taken off without a check, since removing one that was never added does nothing.
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
        RankedParticipantData<T>.onParticipantScoreChangedServer -= OnLeaderboardPlayerDataScoreChangedServer;
        RankedParticipantData<T>.onParticipantDataCreatedClient -= OnPlayerDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient -= OnPlayerDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient -= OnParticipantRankUpdatedClient;
    }

    /// <summary>
    /// Both overloads search the same records, so player.id.index and playerId must be the same
    /// number for a given player.
    /// </summary>
    public override ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer player) => _leaderboardPlayerData.Get(player.id.index);

    public override ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player) =>
        _leaderboardPlayerData.Get(player.playerId);

    private void OnPlayerAdded(TankPlayer player)
    {
        // A player for whom no data is created gets no record, and OnPlayerRemoved later returns
        // early for the same player.
        if (LeaderboardPlayerData<T>.CreatePlayerData(player) is not { } data)
            return;
        _leaderboardPlayerData.Add(data);
        player.AddVisibilityProvider(data.rankVisiblityProvider); // whoever sees the rank also needs the name
        AddLeaderboardParticipant(data);
    }

    private void OnPlayerRemoved(TankPlayer player)
    {
        if (_leaderboardPlayerData.Take(player.id.index) is not { } data)
            return;
        // The provider has to be the one that OnPlayerAdded attached, so it is read from the
        // record before that is destroyed.
        player.RemoveVisibilityProvider(data.rankVisiblityProvider);
        LeaderboardPlayerData<T>.DestroyPlayerData(data, player);
        RemoveLeaderboardParticipant(data);
    }

    private void OnLeaderboardPlayerDataScoreChangedServer(T data) => UpdateLeaderboardParticipantRank(data);

    private void OnPlayerDataCreatedClient(T data)
    {
        // Stored before the leaderboard is told, so that GetParticipantForPlayer already finds the
        // record during that call.
        _leaderboardPlayerData.Add(data);
        OnParticipantDataCreatedClient(data);
    }

    private void OnPlayerDataDestroyedClient(T data)
    {
        _leaderboardPlayerData.Remove(data);
        OnParticipantDataDestroyedClient(data);
    }
}
