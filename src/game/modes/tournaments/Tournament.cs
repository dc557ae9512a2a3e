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
    public ITournamentParticipant?[] topParticipants => _ranking.top;

    private readonly Ranking<ITournamentParticipant> _ranking = new(
        maxScoreboardSize,
        static (first, second) => second.score.CompareTo(first.score)
    );

    protected override void OnCreate()
    {
        base.OnCreate();
        AddVisibilityProvider(new TournamentVisibilityProvider());
    }

    /// <summary>Null when the player does not take part, or is not known on this client.</summary>
    public ITournamentParticipant? GetParticipantForPlayer(TankPlayer player) =>
        GetParticipantForPlayer(new TankPlayer.TankPlayerReference(player));

    public abstract ITournamentParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player);

    protected virtual bool CheckFinished()
    {
        if (maxDuration > 0 && NetworkTime.now >= _stateStartTime + maxDuration)
            return true;
        return maxScore > 0 && topParticipants[0]?.score >= maxScore;
    }

    // On the server.

    protected abstract void OnBeginTournament();
    protected abstract void OnEndTournament();
    protected abstract void OnClearTournament();

    protected void AddTournamentParticipant(ITournamentParticipant participant)
    {
        _ranking.Add(participant);
        RefreshTopRankedParticipants();
    }

    protected void RemoveTournamentParticipant(ITournamentParticipant participant)
    {
        _ranking.Remove(participant);
        RefreshTopRankedParticipants();
    }

    protected void UpdateTournamentParticipantRank(ITournamentParticipant participant)
    {
        _ranking.Move(participant);
        RefreshTopRankedParticipants();
    }

    protected void RefreshTopRankedParticipants()
    {
        _ranking.SetRanks();
        _ranking.RefreshTop();
    }

    // On a client.

    protected void OnParticipantDataCreatedClient(ITournamentParticipant participant) => _ranking.AddSeen(participant);

    protected void OnParticipantDataDestroyedClient(ITournamentParticipant participant) => _ranking.RemoveSeen(participant);

    protected void OnParticipantRankUpdatedClient(ITournamentParticipant participant, int previousRank) =>
        _ranking.MoveSeen(participant, previousRank);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) => writer.Write(finished);

    /// <summary>The object is pooled. Its last tournament went before the records of the participants, so it still has them.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        finished = reader.ReadBool();
        _ranking.Clear();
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
