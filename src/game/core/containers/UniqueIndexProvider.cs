namespace Utilities;

/// <summary>
/// Allocates unique indices. The one released longest ago is reused first, so that late network messages rarely reach a
/// new object with the same index.
/// </summary>
public sealed class UniqueIndexProvider(int maxIds)
{
    private readonly Queue<int> _ids = new(Enumerable.Range(0, maxIds));

    /// <summary>Returns -1 when all are in use.</summary>
    public int GetNextIndex() => _ids.TryDequeue(out int id) ? id : -1;

    public void ReleaseIndex(int id) => _ids.Enqueue(id);
}
