namespace Game;

/// <summary>
/// The order of a ranking's participants, and the best of them. The server ranks all participants; a client is told the ranks of those that
/// it sees.
/// </summary>
/// <param name="size">How many are among the best.</param>
/// <param name="compare">Negative when the first ranks before the second.</param>
internal sealed class Ranking<T>(int size, Comparison<T> compare)
    where T : class, IRankedParticipant
{
    /// <summary>By rank. Null where nobody has that rank.</summary>
    public T?[] top { get; } = new T?[size];

    private readonly List<T> _participants = []; // on the server best first, on a client in no order

    // On the server.

    public void Add(T participant)
    {
        participant.rank = _participants.Count;
        _participants.Add(participant);
        Move(participant);
    }

    public void Remove(T participant) => _participants.Remove(participant);

    /// <summary>Moves a participant whose score has changed. Among equals it stays where it was. False for one who does not take part.</summary>
    public bool Move(T participant)
    {
        int place = _participants.IndexOf(participant);
        if (place < 0)
            return false;
        for (; place > 0 && compare(participant, _participants[place - 1]) < 0; place--)
            _participants[place] = _participants[place - 1];
        for (; place < _participants.Count - 1 && compare(participant, _participants[place + 1]) > 0; place++)
            _participants[place] = _participants[place + 1];
        _participants[place] = participant;
        return true;
    }

    /// <summary>Tells all participants their ranks. Those that have changed are sent.</summary>
    public void SetRanks()
    {
        for (int i = 0; i < _participants.Count; i++)
            _participants[i].rank = i;
    }

    public void RefreshTop()
    {
        for (int i = 0; i < top.Length; i++)
            top[i] = i < _participants.Count ? _participants[i] : null;
    }

    // On a client.

    public void AddSeen(T participant)
    {
        _participants.Add(participant);
        Place(participant);
    }

    public void RemoveSeen(T participant)
    {
        _participants.Remove(participant);
        Vacate(participant, participant.rank);
    }

    /// <summary>Ignores participants who have already left: their last messages are still played.</summary>
    public void MoveSeen(T participant, int previousRank)
    {
        if (!_participants.Contains(participant))
            return;
        Vacate(participant, previousRank);
        Place(participant);
    }

    public void Clear()
    {
        _participants.Clear();
        Array.Clear(top);
    }

    private void Place(T participant)
    {
        if (participant.rank < top.Length)
            top[participant.rank] = participant;
    }

    /// <summary>
    /// New records show their rank at once, and known ones change theirs after the playback delay. So two can have the same rank for a
    /// moment, and the one that stays gets the slot back.
    /// </summary>
    private void Vacate(T participant, int rank)
    {
        if (rank >= top.Length || top[rank] != participant)
            return;
        top[rank] = null;
        foreach (T other in _participants)
            if (other != participant && other.rank == rank)
                top[rank] = other;
    }
}
