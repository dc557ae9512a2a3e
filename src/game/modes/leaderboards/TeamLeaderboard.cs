/*
 * Keeps one data record per participating team and passes its arrival, departure and rank changes
 * on to the inherited leaderboard methods. With local authority, records follow the team events
 * and a changed score leads to a new ranking; other peers react to replicated data being created,
 * destroyed or given a new rank. Lookups start from a player but end at the record of that
 * player's team.
 */
namespace Game.LeaderboardComponents;

/// <summary>A leaderboard of teams.</summary>
public abstract class TeamLeaderboard<T> : Leaderboard
    where T : LeaderboardTeamData<T>, new()
{
    private readonly ParticipantRecords<T> _leaderboardTeamData = new();

    protected override void OnStart()
    {
        if (localAuthority)
            BeginServer();
        else
            BeginClient();
    }

    private void BeginServer()
    {
        TankPlayerTeam.onTeamAdded += OnTeamAdded;
        TankPlayerTeam.onTeamRemoved += OnTeamRemoved;
        RankedParticipantData<T>.onParticipantScoreChangedServer += OnLeaderboardTeamDataScoreChangedServer;
        // Teams that already exist raise no event for this new subscriber, so each is passed to
        // the handler directly.
        for (int i = 0; i < TankPlayerTeam.teamCount; i++)
            OnTeamAdded(TankPlayerTeam.GetTeam(i));
    }

    private void BeginClient()
    {
        RankedParticipantData<T>.onParticipantDataCreatedClient += OnTeamDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient += OnTeamDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient += OnParticipantRankUpdatedClient;
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        // Static events outlive the leaderboard, so its handlers must come off here. Those of the
        // role that was not started are simply not found, which is harmless.
        TankPlayerTeam.onTeamAdded -= OnTeamAdded;
        TankPlayerTeam.onTeamRemoved -= OnTeamRemoved;
        RankedParticipantData<T>.onParticipantScoreChangedServer -= OnLeaderboardTeamDataScoreChangedServer;
        RankedParticipantData<T>.onParticipantDataCreatedClient -= OnTeamDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient -= OnTeamDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient -= OnParticipantRankUpdatedClient;
    }

    /// <summary>
    /// Teammates share one record: players 3 and 5, both in team 1, each get the record with index
    /// 1.
    /// </summary>
    public override ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer player) => _leaderboardTeamData.Get(player.team.teamId);

    public override ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player) =>
        _leaderboardTeamData.Get(player.team.teamId);

    private void OnTeamAdded(TankPlayerTeam team)
    {
        // Without data the team stays off the leaderboard, and nothing is left for OnTeamRemoved
        // to undo.
        if (LeaderboardTeamData<T>.CreateTeamData(team) is not { } data)
            return;
        _leaderboardTeamData.Add(data);
        team.AddVisibilityProvider(data.rankVisiblityProvider); // whoever sees the rank also needs the name
        AddLeaderboardParticipant(data);
    }

    private void OnTeamRemoved(TankPlayerTeam team)
    {
        // Records are taken by team.id.index here but looked up by teamId above, so the two must
        // agree for a team.
        if (_leaderboardTeamData.Take(team.id.index) is not { } data)
            return;
        team.RemoveVisibilityProvider(data.rankVisiblityProvider);
        // The visibility provider is detached before this call, and the leaderboard entry goes
        // last, so RemoveLeaderboardParticipant receives data that has already been through
        // DestroyTeamData.
        LeaderboardTeamData<T>.DestroyTeamData(data, team);
        RemoveLeaderboardParticipant(data);
    }

    private void OnLeaderboardTeamDataScoreChangedServer(T data) => UpdateLeaderboardParticipantRank(data);

    private void OnTeamDataCreatedClient(T data)
    {
        _leaderboardTeamData.Add(data);
        OnParticipantDataCreatedClient(data);
    }

    private void OnTeamDataDestroyedClient(T data)
    {
        // Dropped from the records before the leaderboard is told, so a lookup during that call no
        // longer returns it.
        _leaderboardTeamData.Remove(data);
        OnParticipantDataDestroyedClient(data);
    }
}
