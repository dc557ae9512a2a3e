namespace Game.TournamentComponents;

public sealed class TournamentParticipantRankVisibilityProvider(ITournamentParticipant participant)
    : RankVisibilityProvider(participant, Tournament.maxScoreboardSize);

/// <summary>A participant's record in a tournament.</summary>
public abstract class TournamentParticipantData<T> : RankedParticipantData<T>, ITournamentParticipant
    where T : TournamentParticipantData<T>, new()
{
    public readonly TournamentParticipantRankVisibilityProvider rankVisiblityProvider;

    /// <summary>What players do after the end does not count.</summary>
    protected override bool mayScore => Tournament.activeTournament is { finished: false };

    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantRank> _updateRankMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantScore> _updateScoreMessageHandler;

    /// <summary>Messages are written in the order of the handlers, so it must be the same on all peers.</summary>
    protected TournamentParticipantData()
    {
        rankVisiblityProvider = new(this);
        _updateRankMessageHandler = new(id, (message, _) => OnRankReceived(message.rank));
        _updateScoreMessageHandler = new(id, (message, _) => OnScoreReceived(message.score));
        AddVisibilityProvider(rankVisiblityProvider);
    }

    protected override void SendRank(int value) => _updateRankMessageHandler.QueueMessage().rank = value;

    protected override void SendScore(int value) => _updateScoreMessageHandler.QueueMessage().score = value;
}

/// <summary>A player's record in a tournament.</summary>
public abstract class TournamentPlayerData<T> : TournamentParticipantData<T>
    where T : TournamentPlayerData<T>, new()
{
    public override int index => _player.playerId;
    public override string name => _player.name ?? "";
    public override TankPlayerTeam.TankPlayerTeamReference team => _player.team;

    private TankPlayer.TankPlayerReference _player;

    /// <summary>Null on a client.</summary>
    public static T? CreatePlayerData(TankPlayer player)
    {
        T? data = CreateItem(connection: null);
        data?.OnCreated(player);
        return data;
    }

    public static void DestroyPlayerData(T data, TankPlayer player)
    {
        data.OnDestroyed(player);
        DestroyItem(data);
    }

    protected virtual void OnCreated(TankPlayer player)
    {
        AddVisibilityProvider(player);
        _player = new(player);
    }

    protected virtual void OnDestroyed(TankPlayer player)
    {
        RemoveVisibilityProvider(player);
        _player = default;
    }

    protected override void WriteParticipant(BitWriter writer) => TankPlayer.SerializeTankPlayerReference(writer, _player);

    protected override void ReadParticipant(BitReader reader) => _player = TankPlayer.DeserializeTankPlayerReference(reader);
}

/// <summary>A team's record in a tournament.</summary>
public abstract class TournamentTeamData<T> : TournamentParticipantData<T>
    where T : TournamentTeamData<T>, new()
{
    public override int index => _team.teamId;
    public override string name => _team.name;
    public override TankPlayerTeam.TankPlayerTeamReference team => _team;

    private TankPlayerTeam.TankPlayerTeamReference _team;

    /// <summary>Null on a client.</summary>
    public static T? CreateTeamData(TankPlayerTeam team)
    {
        T? data = CreateItem(connection: null);
        data?.OnCreated(team);
        return data;
    }

    public static void DestroyTeamData(T data, TankPlayerTeam team)
    {
        data.OnDestroyed(team);
        DestroyItem(data);
    }

    protected virtual void OnCreated(TankPlayerTeam created)
    {
        AddVisibilityProvider(created);
        _team = new(created);
    }

    protected virtual void OnDestroyed(TankPlayerTeam destroyed)
    {
        RemoveVisibilityProvider(destroyed);
        _team = default;
    }

    protected override void WriteParticipant(BitWriter writer) => TankPlayerTeam.SerializeTankPlayerTeamReference(writer, _team);

    protected override void ReadParticipant(BitReader reader) => _team = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
}
