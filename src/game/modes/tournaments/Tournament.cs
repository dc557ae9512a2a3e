namespace Game.TournamentComponents;

public interface ITournamentParticipant : IRankedParticipant;

/// <summary>
/// A contest within the match: whoever has the highest score when time is up, or reaches the score limit first, wins. One runs at a time,
/// and the <see cref="TournamentManagerInternal"/> starts and ends them.
/// </summary>
public abstract partial class Tournament : NetworkWorldConnectionVisibleBehaviour
{
    public const int maxScoreboardSize = 3;

    public LocalizedString displayName = new();

    /// <summary>The rule in one line.</summary>
    public LocalizedString displayDescription = new();

    /// <summary>In seconds; 0 or less for no limit.</summary>
    public float maxDuration;

    /// <summary>The tournament ends when the leader has this score; 0 or less for no limit.</summary>
    public float maxScore;

    /// <summary>The tournament has ended and shows its results.</summary>
    public bool finished { get; private set; }

    /// <summary>Null where nobody has that rank.</summary>
    public ITournamentParticipant?[] topParticipants => _topParticipants.slots;

    private readonly List<ITournamentParticipant> _participants = []; // on the server, best first; the place is the rank
    private readonly TopParticipants<ITournamentParticipant> _topParticipants = new(maxScoreboardSize);

    protected override void OnCreate()
    {
        base.OnCreate();
        AddVisibilityProvider(new TournamentVisibilityProvider());
    }

    /// <summary>Null when the player does not take part, or is not known on this client.</summary>
    public abstract ITournamentParticipant? GetParticipantForPlayer(TankPlayer player);
    public abstract ITournamentParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player);

    protected virtual bool CheckFinished()
    {
        if (maxDuration > 0 && Time.time >= _stateStartTime + maxDuration)
            return true;
        return maxScore > 0 && _participants.Count > 0 && _participants[0].score >= maxScore;
    }

    // On the server.

    protected abstract void OnBeginTournament();
    protected abstract void OnEndTournament();
    protected abstract void OnClearTournament();

    protected void AddTournamentParticipant(ITournamentParticipant participant)
    {
        participant.rank = _participants.Count;
        _participants.Add(participant);
        UpdateTournamentParticipantRank(participant);
        RefreshTopRankedParticipants();
    }

    protected void RemoveTournamentParticipant(ITournamentParticipant participant)
    {
        _participants.RemoveAt(participant.rank);
        for (int i = participant.rank; i < _participants.Count; i++)
            _participants[i].rank--;
        RefreshTopRankedParticipants();
    }

    /// <summary>Moves a participant whose score has changed. With equal scores, whoever had it first stays ahead.</summary>
    protected void UpdateTournamentParticipantRank(ITournamentParticipant participant)
    {
        int place = participant.rank;
        for (; place > 0 && _participants[place - 1].score < participant.score; place--)
            SetRank(_participants[place - 1], place);
        for (; place < _participants.Count - 1 && _participants[place + 1].score > participant.score; place++)
            SetRank(_participants[place + 1], place);
        if (place == participant.rank)
            return;
        SetRank(participant, place);
        RefreshTopRankedParticipants();
    }

    private void SetRank(ITournamentParticipant participant, int rank)
    {
        participant.rank = rank;
        _participants[rank] = participant;
    }

    protected void RefreshTopRankedParticipants() => _topParticipants.Show(_participants);

    // On a client.

    protected void OnParticipantDataCreatedClient(ITournamentParticipant participant) => _topParticipants.Add(participant);

    protected void OnParticipantDataDestroyedClient(ITournamentParticipant participant) => _topParticipants.Remove(participant);

    protected void OnParticipantRankUpdatedClient(ITournamentParticipant participant, int previousRank) =>
        _topParticipants.Move(participant, previousRank);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) => writer.Write(finished);

    /// <summary>The object is pooled. Its last tournament went before the records of the participants, so it still has them.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        finished = reader.ReadBool();
        _topParticipants.Clear();
        OnTournamentCreated(this);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        OnTournamentDestroyed();
    }

    private sealed class TournamentVisibilityProvider : INetworkWorldConnectionVisibilityProvider
    {
        public bool IsConnectionVisible(NetworkTransportConnection connection) => true;

        public void AddViewers(NetworkWorldViewers viewers) => viewers.AddAll();
    }
}
