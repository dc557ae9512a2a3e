namespace Game;

/// <summary>The records of one ranking, by the index of their player or team.</summary>
internal sealed class ParticipantRecords<T>
    where T : RankedParticipantData<T>, new()
{
    private readonly Dictionary<int, T> _records = [];

    public T? Get(int index) => _records.GetValueOrDefault(index);

    public void Add(T record) => _records[record.index] = record;

    public T? Take(int index) => _records.Remove(index, out T? record) ? record : null;

    public void Clear() => _records.Clear();

    /// <summary>A new record of the same player may already have taken the place of this one.</summary>
    public void Remove(T record)
    {
        if (Get(record.index) == record)
            _records.Remove(record.index);
    }
}
