namespace Game;

/// <summary>
/// The replicated rank and score of one participant. A client only knows the best participants, its own player and the players it sees
/// for other reasons.
/// </summary>
public abstract class RankedParticipantData<T> : NetworkWorldConnectionVisibleObject<T>, IRankedParticipant
    where T : RankedParticipantData<T>, new()
{
    public static event Action<T>? onParticipantScoreChangedServer;
    public static event Action<T>? onParticipantDataCreatedClient;
    public static event Action<T>? onParticipantDataDestroyedClient;

    /// <summary>With the previous rank.</summary>
    public static event Action<T, int>? onParticipantRankUpdatedClient;

    /// <summary>The index of the player or team.</summary>
    public abstract int index { get; }
    public abstract string name { get; }
    public abstract TankPlayerTeam.TankPlayerTeamReference team { get; }

    private int _rank;
    private int _score;

    /// <summary>Only the server sets it.</summary>
    public int rank
    {
        get => _rank;
        set
        {
            if (!NetworkTransportManager.isServer || value == _rank)
                return;
            _rank = value;
            SendRank(value);
        }
    }

    /// <summary>Only the server sets it.</summary>
    public int score
    {
        get => _score;
        protected set
        {
            if (!NetworkTransportManager.isServer || value == _score || !mayScore)
                return;
            _score = value;
            SendScore(value);
            RaiseScoreChanged();
        }
    }

    protected virtual bool mayScore => true;

    /// <summary>Registers this kind of record. Every peer must register all kinds in the same order.</summary>
    public static void OnNetworkWorldCreated() => InitializeStaticVariables();

    public static void OnNetworkWorldDestroyed() => DestroyStaticVariables();

    protected abstract void SendRank(int value);
    protected abstract void SendScore(int value);
    protected abstract void WriteParticipant(BitWriter writer);
    protected abstract void ReadParticipant(BitReader reader);

    protected void RaiseScoreChanged() => Events.Raise(onParticipantScoreChangedServer, (T)this);

    protected void OnRankReceived(int value)
    {
        int previous = _rank;
        _rank = value;
        Events.Raise(onParticipantRankUpdatedClient, (T)this, previous);
    }

    protected void OnScoreReceived(int value) => _score = value;

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        WriteParticipant(writer);
        writer.Write((byte)rank);
        writer.Write((short)score);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        ReadParticipant(reader);
        _rank = reader.ReadByte();
        _score = reader.ReadShort();
        Events.Raise(onParticipantDataCreatedClient, (T)this);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        Events.Raise(onParticipantDataDestroyedClient, (T)this);
    }
}
