namespace Utilities.Recycling;

/// <summary>An object pool for plain classes.</summary>
public class ObjectRecycler<T>(int preloadCount = 0, int maxObjects = 0) : Recycler<T>(preloadCount, maxObjects)
    where T : class, IRecycleable<T>, new()
{
    protected override T GetNewRecycleable() => new();
}
