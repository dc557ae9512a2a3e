using System.Numerics;

namespace Utilities;

public static class RectExtensions
{
    /// <summary>The position relative to the rectangle, from (0, 0) to (1, 1), clamped to its edges.</summary>
    public static Vector2 InverseNormalizePosition(this Rect rect, Vector2 position) =>
        new(GetShare(rect.x, rect.xMax, position.X), GetShare(rect.y, rect.yMax, position.Y));

    /// <summary>
    /// The intersection of the ray with an edge, tested in the order top, right, bottom, left. It is not always the
    /// nearest one.
    /// </summary>
    public static bool Raycast(this Rect rect, Vector2 origin, Vector2 direction, out Vector2 point)
    {
        Vector2 topLeft = new(rect.x, rect.yMax),
            topRight = rect.max,
            bottomRight = new(rect.xMax, rect.y),
            bottomLeft = rect.min;
        return new Line2D(topLeft, topRight).Raycast(origin, direction, out point)
            || new Line2D(topRight, bottomRight).Raycast(origin, direction, out point)
            || new Line2D(bottomRight, bottomLeft).Raycast(origin, direction, out point)
            || new Line2D(bottomLeft, topLeft).Raycast(origin, direction, out point);
    }

    private static float GetShare(float min, float max, float value) => min == max ? 0 : Math.Clamp((value - min) / (max - min), 0, 1);
}
