namespace Game.TournamentComponents;

/// <summary>A tournament in which each player takes part alone.</summary>
public abstract class PlayerTournament<T> : Tournament
    where T : TournamentPlayerData<T>, new()
{
    private readonly ParticipantRecords<T> _tournamentPlayerData = new();

    public override ITournamentParticipant? GetParticipantForPlayer(TankPlayer player) => _tournamentPlayerData.Get(player.id.index);

    public override ITournamentParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player) =>
        _tournamentPlayerData.Get(player.playerId);

    /// <summary>A match can end in the middle of a tournament.</summary>
    protected override void OnRemove()
    {
        base.OnRemove();
        StopAcceptingPlayers();
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
        StopFollowingRecords();
    }

    // On the server.

    protected override void OnBeginTournament()
    {
        TankPlayer.onPlayerAdded += OnPlayerAdded;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
        RankedParticipantData<T>.onParticipantScoreChangedServer += OnTournamentPlayerDataScoreChangedServer;
        for (int i = 0; i < TankPlayer.playerCount; i++)
            if (!TankPlayer.GetPlayer(i).id.removed) // in this frame, and already told
                OnPlayerAdded(TankPlayer.GetPlayer(i));
    }

    protected override void OnEndTournament() => StopAcceptingPlayers();

    protected override void OnClearTournament()
    {
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
        for (int i = 0; i < TankPlayer.playerCount; i++)
            OnPlayerRemoved(TankPlayer.GetPlayer(i));
    }

    private void StopAcceptingPlayers()
    {
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        RankedParticipantData<T>.onParticipantScoreChangedServer -= OnTournamentPlayerDataScoreChangedServer;
    }

    private void OnPlayerAdded(TankPlayer player)
    {
        if (TournamentPlayerData<T>.CreatePlayerData(player) is not { } data)
            return;
        _tournamentPlayerData.Add(data);
        player.AddVisibilityProvider(data.rankVisiblityProvider); // whoever sees the rank also needs the name
        AddTournamentParticipant(data);
    }

    private void OnPlayerRemoved(TankPlayer player)
    {
        if (_tournamentPlayerData.Take(player.id.index) is not { } data)
            return;
        player.RemoveVisibilityProvider(data.rankVisiblityProvider);
        TournamentPlayerData<T>.DestroyPlayerData(data, player);
        RemoveTournamentParticipant(data);
    }

    private void OnTournamentPlayerDataScoreChangedServer(T data) => UpdateTournamentParticipantRank(data);

    // On a client.

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _tournamentPlayerData.Clear();
        base.DeserializeNetworkState(reader, messageDelay);
        StopFollowingRecords(); // of the last tournament, if it never ended here
        RankedParticipantData<T>.onParticipantDataCreatedClient += OnPlayerDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient += OnPlayerDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient += OnParticipantRankUpdatedClient;
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        StopFollowingRecords();
    }

    private void StopFollowingRecords()
    {
        RankedParticipantData<T>.onParticipantDataCreatedClient -= OnPlayerDataCreatedClient;
        RankedParticipantData<T>.onParticipantDataDestroyedClient -= OnPlayerDataDestroyedClient;
        RankedParticipantData<T>.onParticipantRankUpdatedClient -= OnParticipantRankUpdatedClient;
    }

    private void OnPlayerDataCreatedClient(T data)
    {
        _tournamentPlayerData.Add(data);
        OnParticipantDataCreatedClient(data);
    }

    private void OnPlayerDataDestroyedClient(T data)
    {
        _tournamentPlayerData.Remove(data);
        OnParticipantDataDestroyedClient(data);
    }
}
