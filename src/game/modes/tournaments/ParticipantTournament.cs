namespace Game.TournamentComponents;

/// <summary>A tournament of players or of teams.</summary>
public abstract class ParticipantTournament<T, TOwner> : Tournament
    where T : TournamentParticipantData<T, TOwner>, new()
    where TOwner : NetworkWorldConnectionVisibleObject<TOwner>, IRankedOwner<TOwner>, new()
{
    private readonly ParticipantRecords<T, TOwner> _records = new();

    public override ITournamentParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player) => _records.Get(player);

    /// <summary>A match can end in the middle of a tournament.</summary>
    protected override void OnRemove()
    {
        base.OnRemove();
        _records.End();
    }

    // On the server.

    protected override void OnBeginTournament() =>
        _records.BeginServer(AddTournamentParticipant, RemoveTournamentParticipant, UpdateTournamentParticipantRank);

    protected override void OnEndTournament() => _records.StopAccepting();

    protected override void OnClearTournament() => _records.DestroyAll();

    // On a client.

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _records.Clear();
        base.DeserializeNetworkState(reader, messageDelay);
        _records.BeginClient(OnParticipantDataCreatedClient, OnParticipantDataDestroyedClient, OnParticipantRankUpdatedClient);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        _records.End();
    }
}

public abstract class PlayerTournament<T> : ParticipantTournament<T, TankPlayer>
    where T : TournamentPlayerData<T>, new();

public abstract class TeamTournament<T> : ParticipantTournament<T, TankPlayerTeam>
    where T : TournamentTeamData<T>, new();
