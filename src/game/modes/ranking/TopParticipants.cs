namespace Game;

/// <summary>The best participants by rank. The server takes them from its ranking, a client from the records that it sees.</summary>
internal sealed class TopParticipants<T>(int size)
    where T : class, IRankedParticipant
{
    /// <summary>Null where nobody has that rank.</summary>
    public T?[] slots { get; } = new T?[size];

    private readonly List<T> _known = []; // on a client, in no order

    public void Show(List<T> ranking)
    {
        for (int i = 0; i < slots.Length; i++)
            slots[i] = i < ranking.Count ? ranking[i] : null;
    }

    public void Add(T participant)
    {
        _known.Add(participant);
        Place(participant);
    }

    public void Remove(T participant)
    {
        _known.Remove(participant);
        Vacate(participant, participant.rank);
    }

    /// <summary>Ignores participants who have already left: their last messages are still played.</summary>
    public void Move(T participant, int previousRank)
    {
        if (!_known.Contains(participant))
            return;
        Vacate(participant, previousRank);
        Place(participant);
    }

    public void Clear()
    {
        _known.Clear();
        Array.Clear(slots);
    }

    private void Place(T participant)
    {
        if (participant.rank < slots.Length)
            slots[participant.rank] = participant;
    }

    /// <summary>
    /// New records show their rank at once, and known ones change theirs after the playback delay. So two can have the same rank for a
    /// moment, and the one that stays gets the slot back.
    /// </summary>
    private void Vacate(T participant, int rank)
    {
        if (rank >= slots.Length || slots[rank] != participant)
            return;
        slots[rank] = null;
        foreach (T other in _known)
            if (other != participant && other.rank == rank)
                slots[rank] = other;
    }
}
