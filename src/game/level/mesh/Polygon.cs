using System.Numerics;

namespace Game;

/// <summary>Centroid and corner normals of closed rings.</summary>
public static class Polygon
{
    /// <summary>Centroid of the area, independent of the winding order.</summary>
    public static Vector2 FindCentroid(Vector2[] points)
    {
        var sum = Vector2.Zero;
        float doubleArea = 0;
        for (int i = 0; i < points.Length; i++)
        {
            Vector2 point = points[i],
                next = points[(i + 1) % points.Length];
            float cross = point.X * next.Y - point.Y * next.X;
            sum += (point + next) * cross;
            doubleArea += cross;
        }
        return sum / (doubleArea * 3);
    }

    public static bool IsCounterClockwise(Vector2[] points)
    {
        float doubleArea = 0;
        for (int i = 0; i < points.Length; i++)
        {
            var next = points[(i + 1) % points.Length];
            doubleArea += points[i].X * next.Y - points[i].Y * next.X;
        }
        return doubleArea > 0;
    }

    /// <summary>The same ring, which begins at its last corner if it ran clockwise.</summary>
    public static Vector2[] MakeCounterClockwise(Vector2[] points) => IsCounterClockwise(points) ? points : [.. points.Reverse()];

    /// <summary>
    /// The offset of each corner that moves both of its edges by one unit to the right of the ring's direction: outwards for a
    /// counter-clockwise ring, inwards for a clockwise one.
    /// </summary>
    public static Vector2[] GetPolygonNormals(Vector2[] points)
    {
        var normals = new Vector2[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            Vector2 previous = points[i > 0 ? i - 1 : points.Length - 1],
                next = points[(i + 1) % points.Length];
            var before = Vector2.Normalize(points[i] - previous).Perpendicular();
            var after = Vector2.Normalize(next - points[i]).Perpendicular();
            // The bisector b / cos(θ / 2), with b = (before + after) / (2 cos(θ / 2)) and 2 cos²(θ / 2) = 1 + cos θ.
            normals[i] = (before + after) / (1 + Vector2.Dot(before, after));
        }
        return normals;
    }

    public static Vector2[] GetPolygonNormals(List<IntVector2> points) =>
        GetPolygonNormals(points.ConvertAll(static point => (Vector2)point).ToArray());
}
