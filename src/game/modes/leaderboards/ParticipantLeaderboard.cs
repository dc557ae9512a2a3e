/*
 * Feeds a leaderboard from the players or teams of a match by handing the inherited add, remove
 * and rank callbacks to a ParticipantRecords instance. The peer with local authority builds the
 * records from the owners themselves, while other peers take them from replicated data.
 */
namespace Game.LeaderboardComponents;

/// <summary>A leaderboard of players or of teams.</summary>
public abstract class ParticipantLeaderboard<T, TOwner> : Leaderboard
    where T : LeaderboardParticipantData<T, TOwner>, new()
    where TOwner : NetworkWorldConnectionVisibleObject<TOwner>, IRankedOwner<TOwner>, new()
{
    private readonly ParticipantRecords<T, TOwner> _records = new();

    protected override void OnStart()
    {
        if (localAuthority)
            _records.BeginServer(AddLeaderboardParticipant, RemoveLeaderboardParticipant, UpdateLeaderboardParticipantRank);
        else
            _records.BeginClient(OnParticipantDataCreatedClient, OnParticipantDataDestroyedClient, OnParticipantRankUpdatedClient);
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        // End drops server and client subscriptions alike, so the role chosen in OnStart need not
        // be remembered.
        _records.End();
    }

    public override ILeaderboardParticipant? GetParticipantForPlayer(TankPlayer.TankPlayerReference player) => _records.Get(player);
}

public abstract class PlayerLeaderboard<T> : ParticipantLeaderboard<T, TankPlayer>
    where T : LeaderboardPlayerData<T>, new();

public abstract class TeamLeaderboard<T> : ParticipantLeaderboard<T, TankPlayerTeam>
    where T : LeaderboardTeamData<T>, new();
