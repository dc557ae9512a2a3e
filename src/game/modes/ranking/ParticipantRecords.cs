namespace Game;

/// <summary>
/// The records of one ranking, by the index of their player or team. The server makes one for each, and a client has those that it sees.
/// </summary>
internal sealed class ParticipantRecords<T, TOwner>
    where T : RankedParticipantData<T, TOwner>, new()
    where TOwner : NetworkWorldConnectionVisibleObject<TOwner>, IRankedOwner<TOwner>, new()
{
    private readonly Dictionary<int, T> _records = [];
    private Action<T>? _onAdded;
    private Action<T>? _onRemoved;
    private Action<T>? _onScoreChanged;
    private Action<T, int>? _onRankUpdated;

    /// <summary>Null when the player does not take part, or is not known on this client.</summary>
    public T? Get(TankPlayer.TankPlayerReference player) => _records.GetValueOrDefault(TOwner.GetIndex(player));

    public void Clear() => _records.Clear();

    /// <summary>Ends every subscription.</summary>
    public void End()
    {
        StopAccepting();
        TOwner.onRemoved -= OnOwnerRemoved;
        RankedParticipantData<T, TOwner>.onParticipantDataCreatedClient -= OnDataCreatedClient;
        RankedParticipantData<T, TOwner>.onParticipantDataDestroyedClient -= OnDataDestroyedClient;
        RankedParticipantData<T, TOwner>.onParticipantRankUpdatedClient -= _onRankUpdated;
    }

    // On the server.

    public void BeginServer(Action<T> onAdded, Action<T> onRemoved, Action<T> onScoreChanged)
    {
        _onAdded = onAdded;
        _onRemoved = onRemoved;
        _onScoreChanged = onScoreChanged;
        TOwner.onAdded += OnOwnerAdded;
        TOwner.onRemoved += OnOwnerRemoved;
        RankedParticipantData<T, TOwner>.onParticipantScoreChangedServer += _onScoreChanged;
        foreach (var owner in NetworkWorldConnectionVisibleObject<TOwner>.items ?? [])
            if (!owner.id.removed) // in this frame, and already told
                OnOwnerAdded(owner);
    }

    /// <summary>Nobody joins any more, and scores no longer move anybody.</summary>
    public void StopAccepting()
    {
        TOwner.onAdded -= OnOwnerAdded;
        RankedParticipantData<T, TOwner>.onParticipantScoreChangedServer -= _onScoreChanged;
    }

    public void DestroyAll()
    {
        TOwner.onRemoved -= OnOwnerRemoved;
        foreach (var owner in NetworkWorldConnectionVisibleObject<TOwner>.items ?? [])
            OnOwnerRemoved(owner);
    }

    private void OnOwnerAdded(TOwner owner)
    {
        if (RankedParticipantData<T, TOwner>.CreateData(owner) is not { } data)
            return;
        _records[data.index] = data;
        owner.AddVisibilityProvider(data.rankVisiblityProvider); // whoever sees the rank also needs the name
        _onAdded!(data);
    }

    private void OnOwnerRemoved(TOwner owner)
    {
        if (!_records.Remove(owner.id.index, out var data))
            return;
        owner.RemoveVisibilityProvider(data.rankVisiblityProvider);
        RankedParticipantData<T, TOwner>.DestroyData(data, owner);
        _onRemoved!(data);
    }

    // On a client.

    public void BeginClient(Action<T> onAdded, Action<T> onRemoved, Action<T, int> onRankUpdated)
    {
        End(); // the last tournament may never have ended here
        _onAdded = onAdded;
        _onRemoved = onRemoved;
        _onRankUpdated = onRankUpdated;
        RankedParticipantData<T, TOwner>.onParticipantDataCreatedClient += OnDataCreatedClient;
        RankedParticipantData<T, TOwner>.onParticipantDataDestroyedClient += OnDataDestroyedClient;
        RankedParticipantData<T, TOwner>.onParticipantRankUpdatedClient += _onRankUpdated;
    }

    private void OnDataCreatedClient(T data)
    {
        _records[data.index] = data;
        _onAdded!(data);
    }

    /// <summary>A new record of the same player may already have taken the place of this one.</summary>
    private void OnDataDestroyedClient(T data)
    {
        if (_records.GetValueOrDefault(data.index) == data)
            _records.Remove(data.index);
        _onRemoved!(data);
    }
}
