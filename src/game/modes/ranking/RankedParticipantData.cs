namespace Game;

/// <summary>
/// The replicated rank and score of one participant. A client only knows the best participants, its own player and the players it sees
/// for other reasons.
/// </summary>
/// <typeparam name="T">The concrete type.</typeparam>
/// <typeparam name="TOwner">The kind of participant: <see cref="TankPlayer"/> or <see cref="TankPlayerTeam"/>.</typeparam>
public abstract class RankedParticipantData<T, TOwner> : NetworkWorldConnectionVisibleObject<T>, IRankedParticipant
    where T : RankedParticipantData<T, TOwner>, new()
    where TOwner : NetworkWorldConnectionVisibleObject<TOwner>, IRankedOwner<TOwner>, new()
{
    public static event Action<T>? onParticipantScoreChangedServer;
    public static event Action<T>? onParticipantDataCreatedClient;
    public static event Action<T>? onParticipantDataDestroyedClient;

    /// <summary>With the previous rank.</summary>
    public static event Action<T, int>? onParticipantRankUpdatedClient;

    /// <summary>The index of the player or team; -1 for none.</summary>
    public int index { get; private set; } = -1;
    public string name => TOwner.GetName(index);
    public TankPlayerTeam.TankPlayerTeamReference team => TOwner.GetTeam(index);

    /// <summary>Shows the record, and the name of its owner, to everybody while it is among the best.</summary>
    public abstract RankVisibilityProvider rankVisiblityProvider { get; }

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

    /// <summary>Null on a client.</summary>
    public static T? CreateData(TOwner owner)
    {
        T? data = CreateItem(connection: null);
        data?.OnCreated(owner);
        return data;
    }

    public static void DestroyData(T data, TOwner owner)
    {
        data.OnDestroyed(owner);
        DestroyItem(data);
    }

    protected virtual void OnCreated(TOwner owner)
    {
        AddVisibilityProvider(owner);
        index = owner.id.index;
    }

    protected virtual void OnDestroyed(TOwner owner)
    {
        RemoveVisibilityProvider(owner);
        index = -1;
    }

    protected abstract void SendRank(int value);
    protected abstract void SendScore(int value);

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
        NetworkWorldId.SerializeIdIndex(writer, index);
        writer.Write((byte)rank);
        writer.Write((short)score);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        index = NetworkWorldId.DeserializeIdIndex(reader);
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
