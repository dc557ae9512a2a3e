using System.Numerics;

namespace Utilities;

/// <summary>Converts normalised positions inside a UI element.</summary>
public static class RectTransformExtensions
{
    public static Vector2 NormalizedToLocalPosition(this RectTransform thisTransform, Vector2 normalizedPosition) =>
        thisTransform.rect.min + thisTransform.NormalizedToLocalScale(normalizedPosition);

    public static Vector3 NormalizedToWorldPosition(this RectTransform thisTransform, Vector2 normalizedPosition) =>
        thisTransform.ToWorld(new Vector3(thisTransform.NormalizedToLocalPosition(normalizedPosition), 0));

    public static Vector2 NormalizedToLocalScale(this RectTransform thisTransform, Vector2 normalizedScale) =>
        normalizedScale * thisTransform.rect.size;

    /// <summary>
    /// Converts a world position to a position inside the element, assuming that the element covers the camera's whole
    /// view.
    /// </summary>
    public static Vector2 WorldToCanvasPosition(this RectTransform thisTransform, Camera camera, Vector3 worldPosition)
    {
        Vector3 viewport = camera.ToViewport(worldPosition);
        return thisTransform.NormalizedToLocalPosition(viewport.AsVector2());
    }
}
