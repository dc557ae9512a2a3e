using System.Numerics;

namespace Desktop;

/// <summary>Finds controls of the open screens by the end of their path, for scripted input.</summary>
internal static class ControlFinder
{
    /// <summary>The middle of an active control, in pixels of the screen; null if there is none.</summary>
    /// <param name="reachable">Ignores controls that others cover.</param>
    public static Vector2? Find(string path, bool reachable)
    {
        var components = new List<Component>();
        Scenes.FindAll(components);
        foreach (var component in components)
        {
            if (component.transform is not RectTransform place || !Matches(component.sceneObject.path, path))
                continue;
            var middle = place.ToWorld(new(place.rect.center, 0)).AsVector2();
            if (!reachable || IsReached(component.transform, middle))
                return middle * Canvas.GetPixelsPerUnit(Input.screenSize);
        }
        return null;
    }

    private static bool Matches(string fullPath, string path) =>
        fullPath.EndsWith(path, StringComparison.Ordinal)
        && (fullPath.Length == path.Length || fullPath[fullPath.Length - path.Length - 1] == '/');

    private static bool IsReached(Transform control, Vector2 point)
    {
        for (Transform? at = Pointer.HitTest(point)?.transform; at is not null; at = at.parent)
            if (ReferenceEquals(at, control))
                return true;
        return false;
    }
}
