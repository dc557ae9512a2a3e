namespace Utilities.Networking;

/// <summary>All templates of one type of object, each with its pool. A template's index is sent with as few bits as possible.</summary>
public sealed class NetworkWorldPooledBehaviourLoader<T> : RecycleableBehaviourLoader<NetworkWorldPooledBehaviourRecycler<T>, T>
    where T : NetworkWorldPooledBehaviour<T>
{
    public int networkWorldObjectRecyclerIndexBits { get; }

    private readonly List<NetworkWorldPooledBehaviourRecycler<T>> _recyclers = [];
    private readonly List<NetworkWorldPooledBehaviourRecycler<T>> _activeRecyclers = []; // most templates are not in use at a time

    public NetworkWorldPooledBehaviourLoader(string path)
        : base(path) => networkWorldObjectRecyclerIndexBits = BitUtilities.GetBitsForValue(recyclers - 1);

    protected override NetworkWorldPooledBehaviourRecycler<T> CreateRecycler(T template, int index)
    {
        var recycler = new NetworkWorldPooledBehaviourRecycler<T>(template);
        _recyclers.Add(recycler);
        return recycler;
    }

    public void WriteRecyclerIndex(BitWriter writer, T instance) => WriteRecyclerIndex(writer, GetRecyclerIndex(instance));

    public void WriteRecyclerIndex(BitWriter writer, int index) =>
        writer.Write(index, networkWorldObjectRecyclerIndexBits, writeSign: false);

    public int ReadRecyclerIndex(BitReader reader) => reader.ReadInt(networkWorldObjectRecyclerIndexBits, readSign: false);

    public void WriteTemplate(BitWriter writer, T template) => WriteRecyclerIndex(writer, GetTemplateRecyclerIndex(template));

    /// <summary>Returns null for an unknown index.</summary>
    public T? ReadTemplate(BitReader reader) => GetObjectTemplate(ReadRecyclerIndex(reader));

    /// <summary>Returns a copy that stays hidden until its activation time; null for an unknown index.</summary>
    public T? GetObjectPendingActivation(int recyclerIndex)
    {
        if (recyclerIndex < 0 || recyclerIndex >= recyclers)
            return null;
        KeepUpdated(_recyclers[recyclerIndex]);
        return _recyclers[recyclerIndex].AddObjectPendingActivation();
    }

    public T? GetObjectPendingActivation(T? template) => GetObjectPendingActivation(GetTemplateRecyclerIndex(template));

    /// <summary>Registers a pool whose active copies may have to be hidden later.</summary>
    public void KeepUpdated(Recycler<T> recycler)
    {
        var known = (NetworkWorldPooledBehaviourRecycler<T>)recycler;
        if (!_activeRecyclers.Contains(known))
            _activeRecyclers.Add(known);
    }

    /// <summary>Once per frame on a client: shows and hides the copies that are due.</summary>
    public void UpdatePendingObjects()
    {
        for (var i = 0; i < _activeRecyclers.Count; i++)
            _activeRecyclers[i].UpdatePendingObjects();
        _activeRecyclers.RemoveAll(static recycler => !recycler.hasObjectsToUpdate);
    }
}
