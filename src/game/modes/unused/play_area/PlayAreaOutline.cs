using System.Numerics;

namespace Game;

/// <summary>The polygon of a region, which is drawn as a path.</summary>
internal static class PlayAreaOutline
{
    /// <summary>The corners in world space, clockwise.</summary>
    public static Vector2[] CalculatePoints(LinearPath path)
    {
        var points = new Vector2[path.points];
        float doubleArea = 0;
        for (int i = 0; i < points.Length; i++)
            points[i] = path[i]!.position.AsVector2();
        for (int i = 0; i < points.Length; i++)
        {
            Vector2 previous = points[i > 0 ? i - 1 : points.Length - 1];
            doubleArea += (points[i].X - previous.X) * (previous.Y + points[i].Y);
        }
        if (doubleArea < 0)
            Array.Reverse(points);
        return points;
    }

    /// <summary>Whether the point is on the inner side of the nearest edge, or of all that are equally near.</summary>
    public static bool Contains(Vector2[] points, Vector2 point)
    {
        if (points.Length == 0)
            return false;
        bool inside = false;
        float nearest = float.MaxValue;
        Vector2 start = points[^1];
        foreach (Vector2 end in points)
        {
            float distance = Vector2.DistanceSquared(Line2D.GetClosestPoint(start, end, point), point);
            bool isOnInnerSide = Line2D.PointIsInside(start, end, point);
            if (Maths.Approximately(distance, nearest))
                inside &= isOnInnerSide;
            else if (distance < nearest)
            {
                inside = isOnInnerSide;
                nearest = distance;
            }
            start = end;
        }
        return inside;
    }
}
