namespace Utilities.Recycling;

/// <summary>
/// An object pool for copies of a template. The copies belong to the scene in which they were created, so the pool must
/// not outlive that scene.
/// </summary>
public class BehaviourRecycler<T>(T template, int preloadCount = 0, int maxObjects = 0) : Recycler<T>(preloadCount, maxObjects)
    where T : Component, IRecycleable<T>
{
    // A field initialiser runs before the base constructor, which needs the template to preload copies.
    public T templateObject { get; set; } = template;

    protected override T GetNewRecycleable() => SceneObject.Copy(templateObject);
}
