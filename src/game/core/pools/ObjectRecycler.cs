namespace Utilities.Recycling;

/// <summary>A pool of plain objects.</summary>
public class ObjectRecycler<T>(int preloadCount = 0, int maxObjects = 0) : Recycler<T>(preloadCount, maxObjects)
    where T : class, IRecycleable<T>, new()
{
    protected override T GetNewRecycleable() => new();
}
