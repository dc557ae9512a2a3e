namespace Utilities;

/// <summary>Hands out small numbers. The one that was released longest ago comes first, so that late messages rarely meet a new holder.</summary>
public sealed class UniqueIndexProvider(int maxIds)
{
    private readonly Queue<int> _ids = new(Enumerable.Range(0, maxIds));

    /// <summary>-1 when all are in use.</summary>
    public int GetNextIndex() => _ids.TryDequeue(out int id) ? id : -1;

    public void ReleaseIndex(int id) => _ids.Enqueue(id);
}
