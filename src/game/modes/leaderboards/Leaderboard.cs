namespace Game.LeaderboardComponents;

public interface ILeaderboardParticipant : IRankedParticipant
{
    /// <summary>With equal scores, more stars rank higher.</summary>
    int stars { get; }
    Sprite? icon { get; }
}

/// <summary>
/// Ranks the players or teams of a match by a score for as long as the match runs. The server keeps the whole order, and everybody sees
/// the best ten.
/// </summary>
// Starts when the players exist, before the tournaments: both register objects on the wire. Ranks change before the world sends.
[CallOrder(start: -18, late: 40)]
public abstract class Leaderboard : NetworkWorldAlwaysVisibleBehaviour
{
    public const int maxLeaderboardSize = 10;

    private static readonly List<Leaderboard> _leaderboards = [];

    public LocalizedString displayName = new();

    /// <summary>Null where nobody has that rank.</summary>
    public ILeaderboardParticipant?[] topParticipants => _ranking.top;

    private readonly Ranking<ILeaderboardParticipant> _ranking = new(maxLeaderboardSize, CompareParticipants);

    /// <summary>The number of leaderboards in the match.</summary>
    public static int leaderboards => _leaderboards.Count;

    /// <summary>Null when there is no such leaderboard.</summary>
    public static Leaderboard? GetLeaderboard(int index) => index >= 0 && index < leaderboards ? _leaderboards[index] : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        _leaderboards.Add(this);
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }

    /// <summary>Ranks are sent here, so that each participant sends at most one message a frame.</summary>
    protected override void OnLateUpdate()
    {
        if (localAuthority)
            _ranking.SetRanks();
    }

    protected override void OnRemove() => _leaderboards.Clear();

    /// <summary>Null when the player does not take part, or is not known on this client.</summary>
    public ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer player) =>
        GetParticipantForPlayer(new TankPlayer.TankPlayerReference(player));

    public abstract ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player);

    // The ranking, on the server.

    protected void AddLeaderboardParticipant(ILeaderboardParticipant participant)
    {
        _ranking.Add(participant);
        RefreshTopRankedParticipants();
    }

    protected void RemoveLeaderboardParticipant(ILeaderboardParticipant participant)
    {
        _ranking.Remove(participant);
        RefreshTopRankedParticipants();
    }

    protected void UpdateLeaderboardParticipantRank(ILeaderboardParticipant participant)
    {
        if (_ranking.Move(participant))
            RefreshTopRankedParticipants();
        else
            Log.Info("Participant Not Found In Leaderboard: " + participant.name);
    }

    /// <summary>Negative when the first ranks before the second.</summary>
    protected static int CompareParticipants(ILeaderboardParticipant first, ILeaderboardParticipant second)
    {
        int byScore = second.score.CompareTo(first.score);
        return byScore != 0 ? byScore : second.stars.CompareTo(first.stars);
    }

    protected void RefreshTopRankedParticipants() => _ranking.RefreshTop();

    // The best, on a client.

    protected void OnParticipantDataCreatedClient(ILeaderboardParticipant participant) => _ranking.AddSeen(participant);

    protected void OnParticipantDataDestroyedClient(ILeaderboardParticipant participant) => _ranking.RemoveSeen(participant);

    protected void OnParticipantRankUpdatedClient(ILeaderboardParticipant participant, int previousRank) =>
        _ranking.MoveSeen(participant, previousRank);
}
