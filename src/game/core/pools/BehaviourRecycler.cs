namespace Utilities.Recycling;

/// <summary>A pool of copies of a template. They belong to the scene in which they were made, and so must the pool.</summary>
public class BehaviourRecycler<T>(T template, int preloadCount = 0, int maxObjects = 0) : Recycler<T>(preloadCount, maxObjects)
    where T : Component, IRecycleable<T>
{
    // Set before the base preloads its copies, as a constructor's body would not.
    public T templateObject { get; set; } = template;

    protected override T GetNewRecycleable() => SceneObject.Copy(templateObject);
}
