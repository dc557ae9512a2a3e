namespace Game.TournamentComponents;

public sealed class TournamentParticipantRankVisibilityProvider(ITournamentParticipant participant)
    : RankVisibilityProvider(participant, Tournament.maxScoreboardSize);

/// <summary>A participant's record in a tournament.</summary>
public abstract class TournamentParticipantData<T, TOwner> : RankedParticipantData<T, TOwner>, ITournamentParticipant
    where T : TournamentParticipantData<T, TOwner>, new()
    where TOwner : NetworkWorldConnectionVisibleObject<TOwner>, IRankedOwner<TOwner>, new()
{
    public override RankVisibilityProvider rankVisiblityProvider { get; }

    /// <summary>What players do after the end does not count.</summary>
    protected override bool mayScore => Tournament.activeTournament is { finished: false };

    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantRank> _updateRankMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantScore> _updateScoreMessageHandler;

    /// <summary>Messages are written in the order of the handlers, so it must be the same on all peers.</summary>
    protected TournamentParticipantData()
    {
        rankVisiblityProvider = new TournamentParticipantRankVisibilityProvider(this);
        _updateRankMessageHandler = new(id, (message, _) => OnRankReceived(message.rank));
        _updateScoreMessageHandler = new(id, (message, _) => OnScoreReceived(message.score));
        AddVisibilityProvider(rankVisiblityProvider);
    }

    protected override void SendRank(int value) => _updateRankMessageHandler.QueueMessage().rank = value;

    protected override void SendScore(int value) => _updateScoreMessageHandler.QueueMessage().score = value;
}

/// <summary>A player's record in a tournament.</summary>
public abstract class TournamentPlayerData<T> : TournamentParticipantData<T, TankPlayer>
    where T : TournamentPlayerData<T>, new();

/// <summary>A team's record in a tournament.</summary>
public abstract class TournamentTeamData<T> : TournamentParticipantData<T, TankPlayerTeam>
    where T : TournamentTeamData<T>, new();
