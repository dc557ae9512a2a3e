namespace Game.LeaderboardComponents;

public sealed class LeaderboardParticipantRankVisibilityProvider(ILeaderboardParticipant participant)
    : RankVisibilityProvider(participant, Leaderboard.maxLeaderboardSize);

/// <summary>A participant's record in a leaderboard.</summary>
public abstract class LeaderboardParticipantData<T> : RankedParticipantData<T>, ILeaderboardParticipant
    where T : LeaderboardParticipantData<T>, new()
{
    public readonly LeaderboardParticipantRankVisibilityProvider rankVisiblityProvider;

    public abstract int stars { get; }
    public abstract Sprite? icon { get; }

    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantRank> _updateRankMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateParticipantScore> _updateScoreMessageHandler;

    /// <summary>Messages are written in the order of the handlers, so it must be the same on all peers.</summary>
    protected LeaderboardParticipantData()
    {
        rankVisiblityProvider = new(this);
        _updateRankMessageHandler = new(id, (message, _) => OnRankReceived(message.rank));
        _updateScoreMessageHandler = new(id, (message, _) => OnScoreReceived(message.score));
        AddVisibilityProvider(rankVisiblityProvider);
    }

    protected override void SendRank(int value) => _updateRankMessageHandler.QueueMessage().rank = value;

    protected override void SendScore(int value) => _updateScoreMessageHandler.QueueMessage().score = value;
}

/// <summary>A player's record in a leaderboard.</summary>
public abstract class LeaderboardPlayerData<T> : LeaderboardParticipantData<T>
    where T : LeaderboardPlayerData<T>, new()
{
    public override int index => _player.playerId;
    public override string name => _player.name ?? "";
    public override TankPlayerTeam.TankPlayerTeamReference team => _player.team;
    public override int stars => _player.stars;
    public override Sprite? icon => _player.team.icon;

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
        player.onStarsChanged += OnPlayerStarsChanged;
    }

    protected virtual void OnDestroyed(TankPlayer player)
    {
        RemoveVisibilityProvider(player);
        _player = default;
        player.onStarsChanged -= OnPlayerStarsChanged;
    }

    private void OnPlayerStarsChanged() => RaiseScoreChanged();

    protected override void WriteParticipant(BitWriter writer) => TankPlayer.SerializeTankPlayerReference(writer, _player);

    protected override void ReadParticipant(BitReader reader) => _player = TankPlayer.DeserializeTankPlayerReference(reader);
}

/// <summary>A team's record in a leaderboard. The concrete kind determines its stars and icon.</summary>
public abstract class LeaderboardTeamData<T> : LeaderboardParticipantData<T>
    where T : LeaderboardTeamData<T>, new()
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
