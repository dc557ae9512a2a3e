namespace Game.TournamentComponents;

/// <summary>A tournament of teams.</summary>
public abstract class TeamTournament<T> : Tournament
    where T : TournamentTeamData<T>, new()
{
    private readonly ParticipantRecords<T> _tournamentTeamData = new();

    public override ITournamentParticipant? GetParticipantForPlayer(TankPlayer player) => _tournamentTeamData.Get(player.team.teamId);

    public override ITournamentParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player) =>
        _tournamentTeamData.Get(player.team.teamId);

    /// <summary>A match can end in the middle of a tournament.</summary>
    protected override void OnRemove()
    {
        base.OnRemove();
        StopAcceptingTeams();
        TankPlayerTeam.onTeamRemoved -= OnTeamRemoved;
        StopFollowingRecords();
    }

    // On the server.

    protected override void OnBeginTournament()
    {
        TankPlayerTeam.onTeamAdded += OnTeamAdded;
        TankPlayerTeam.onTeamRemoved += OnTeamRemoved;
        RankedParticipantData<T>.onParticipantScoreChangedServer += OnTournamentTeamDataScoreChangedServer;
        for (int i = 0; i < TankPlayerTeam.teamCount; i++)
            if (!TankPlayerTeam.GetTeam(i).id.removed) // in this frame, and already told
                OnTeamAdded(TankPlayerTeam.GetTeam(i));
    }

    protected override void OnEndTournament() => StopAcceptingTeams();

    protected override void OnClearTournament()
    {
        TankPlayerTeam.onTeamRemoved -= OnTeamRemoved;
        for (int i = 0; i < TankPlayerTeam.teamCount; i++)
            OnTeamRemoved(TankPlayerTeam.GetTeam(i));
    }

    private void StopAcceptingTeams()
    {
        TankPlayerTeam.onTeamAdded -= OnTeamAdded;
        RankedParticipantData<T>.onParticipantScoreChangedServer -= OnTournamentTeamDataScoreChangedServer;
    }

    private void OnTeamAdded(TankPlayerTeam team)
    {
        if (TournamentTeamData<T>.CreateTeamData(team) is not { } data)
            return;
        _tournamentTeamData.Add(data);
        team.AddVisibilityProvider(data.rankVisiblityProvider); // whoever sees the rank also needs the name
        AddTournamentParticipant(data);
    }

    private void OnTeamRemoved(TankPlayerTeam team)
    {
        if (_tournamentTeamData.Take(team.id.index) is not { } data)
            return;
        team.RemoveVisibilityProvider(data.rankVisiblityProvider);
        TournamentTeamData<T>.DestroyTeamData(data, team);
        RemoveTournamentParticipant(data);
    }

    private void OnTournamentTeamDataScoreChangedServer(T data) => UpdateTournamentParticipantRank(data);

    // On a client.

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _tournamentTeamData.Clear();
        base.DeserializeNetworkState(reader, messageDelay);
        StopFollowingRecords(); // of the last tournament, if it never ended here
        RankedParticipantData<T>.onParticipantDataCreatedClient += OnTeamDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient += OnTeamDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient += OnParticipantRankUpdatedClient;
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        StopFollowingRecords();
    }

    private void StopFollowingRecords()
    {
        RankedParticipantData<T>.onParticipantDataCreatedClient -= OnTeamDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient -= OnTeamDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient -= OnParticipantRankUpdatedClient;
    }

    private void OnTeamDataCreatedClient(T data)
    {
        _tournamentTeamData.Add(data);
        OnParticipantDataCreatedClient(data);
    }

    private void OnTeamDataDestroyedClient(T data)
    {
        _tournamentTeamData.Remove(data);
        OnParticipantDataDestroyedClient(data);
    }
}
