using System.Numerics;

namespace Utilities;

/// <summary>Places inside an element, by shares of its size.</summary>
public static class RectTransformExtensions
{
    public static Vector2 NormalizedToLocalPosition(this RectTransform thisTransform, Vector2 normalizedPosition) =>
        thisTransform.rect.min + thisTransform.NormalizedToLocalScale(normalizedPosition);

    public static Vector3 NormalizedToWorldPosition(this RectTransform thisTransform, Vector2 normalizedPosition) =>
        thisTransform.ToWorld(new Vector3(thisTransform.NormalizedToLocalPosition(normalizedPosition), 0));

    public static Vector2 NormalizedToLocalScale(this RectTransform thisTransform, Vector2 normalizedScale) =>
        normalizedScale * thisTransform.rect.size;

    /// <summary>Where in the element a thing in the world is seen, when the element covers the camera's picture.</summary>
    public static Vector2 WorldToCanvasPosition(this RectTransform thisTransform, Camera camera, Vector3 worldPosition)
    {
        Vector3 viewport = camera.ToViewport(worldPosition);
        return thisTransform.NormalizedToLocalPosition(new Vector2(viewport.X, viewport.Y));
    }
}
