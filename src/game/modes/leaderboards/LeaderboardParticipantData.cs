/*
 * Connects ranked records to the network and to the leaderboard's order. A new rank or score
 * leaves through SendRank or SendScore as a queued message, and the handler for that type passes
 * the received value to OnRankReceived or OnScoreReceived. Stars decide between equal scores, so a
 * player's record also listens for changes of its owner's stars.
 */
namespace Game.LeaderboardComponents;

/// <summary>
/// Takes the same limit that sizes the leaderboard's top list, so the two can't drift apart.
/// </summary>
public sealed class LeaderboardParticipantRankVisibilityProvider(ILeaderboardParticipant participant)
    : RankVisibilityProvider(participant, Leaderboard.maxLeaderboardSize);

/// <summary>A participant's record in a leaderboard.</summary>
public abstract class LeaderboardParticipantData<T, TOwner> : RankedParticipantData<T, TOwner>, ILeaderboardParticipant
    where T : LeaderboardParticipantData<T, TOwner>, new()
    where TOwner : NetworkWorldConnectionVisibleObject<TOwner>, IRankedOwner<TOwner>, new()
{
    public override RankVisibilityProvider rankVisiblityProvider { get; }

    public abstract int stars { get; }
    public abstract Sprite? icon { get; }

    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantRank> _updateRankMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantScore> _updateScoreMessageHandler;

    /// <summary>Messages are written in the order of the handlers, so it must be the same on all peers.</summary>
    protected LeaderboardParticipantData()
    {
        rankVisiblityProvider = new LeaderboardParticipantRankVisibilityProvider(this);
        _updateRankMessageHandler = new(id, (message, _) => OnRankReceived(message.rank));
        _updateScoreMessageHandler = new(id, (message, _) => OnScoreReceived(message.score));
        AddVisibilityProvider(rankVisiblityProvider);
    }

    protected override void SendRank(int value) => _updateRankMessageHandler.QueueMessage().rank = value;

    protected override void SendScore(int value) => _updateScoreMessageHandler.QueueMessage().score = value;
}

/// <summary>A player's record in a leaderboard.</summary>
public abstract class LeaderboardPlayerData<T> : LeaderboardParticipantData<T, TankPlayer>
    where T : LeaderboardPlayerData<T>, new()
{
    /// <summary>
    /// Looked up through the record's index, which must therefore be the index of its player.
    /// </summary>
    public override int stars => new TankPlayer.TankPlayerReference(index).stars;
    public override Sprite? icon => team.icon;

    protected override void OnCreated(TankPlayer owner)
    {
        base.OnCreated(owner);
        owner.onStarsChanged += OnPlayerStarsChanged;
    }

    protected override void OnDestroyed(TankPlayer owner)
    {
        base.OnDestroyed(owner);
        owner.onStarsChanged -= OnPlayerStarsChanged;
    }

    /// <summary>
    /// The score stays the same, but the order may not: at 5 points each, a player who goes from 1
    /// star to 3 passes one with 2.
    /// </summary>
    private void OnPlayerStarsChanged() => RaiseScoreChanged();
}

/// <summary>A team's record in a leaderboard. The concrete kind determines its stars and icon.</summary>
public abstract class LeaderboardTeamData<T> : LeaderboardParticipantData<T, TankPlayerTeam>
    where T : LeaderboardTeamData<T>, new();
