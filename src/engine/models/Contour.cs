using System.Numerics;

namespace Engine.Models;

/// <summary>Creates and changes outlines: closed polygons, counter-clockwise from above.</summary>
public static class Contour
{
    /// <summary>Rounds all corners, each with this number of segments.</summary>
    public static Vector2[] Round(IReadOnlyList<Vector2> corners, float radius, int steps)
    {
        var rounded = new List<Vector2>();
        for (int i = 0; i < corners.Count; i++)
        {
            var corner = corners[i];
            var back = corners[(i + corners.Count - 1) % corners.Count] - corner;
            var ahead = corners[(i + 1) % corners.Count] - corner;
            float cut = MathF.Min(radius, MathF.Min(back.Length(), ahead.Length()) * 0.49f);
            if (cut < 0.002f)
            {
                rounded.Add(corner);
                continue;
            }
            var start = corner + Vector2.Normalize(back) * cut;
            var end = corner + Vector2.Normalize(ahead) * cut;
            for (int k = 0; k <= steps; k++)
            {
                float t = k / (float)steps;
                rounded.Add((1 - t) * (1 - t) * start + 2 * t * (1 - t) * corner + t * t * end);
            }
        }
        return [.. rounded];
    }

    public static Vector2[] Rectangle(Vector2 size)
    {
        var half = size / 2;
        return [-half, new(half.X, -half.Y), half, new(-half.X, half.Y)];
    }

    public static Vector2[] Polygon(int sides, float radius)
    {
        var corners = new Vector2[sides];
        for (int i = 0; i < sides; i++)
            corners[i] = At(i * MathF.Tau / sides, radius);
        return corners;
    }

    /// <summary>A gear with flat teeth.</summary>
    public static Vector2[] Gear(int teeth, float radius, float depth)
    {
        var corners = new List<Vector2>();
        for (int i = 0; i < teeth; i++)
            foreach (var (share, height) in (ReadOnlySpan<(float, float)>)[(0, 0), (0.22f, 0), (0.32f, depth), (0.68f, depth), (0.78f, 0)])
                corners.Add(At((i + share) / teeth * MathF.Tau, radius - depth + height));
        return [.. corners];
    }

    /// <summary>A star. The angle in degrees is that of the first inner corner.</summary>
    public static Vector2[] Star(int points, float innerRadius, float outerRadius, float angle)
    {
        var corners = new Vector2[points * 2];
        for (int i = 0; i < corners.Length; i++)
            corners[i] = At(i * MathF.PI / points + float.DegreesToRadians(angle), i % 2 == 0 ? innerRadius : outerRadius);
        return corners;
    }

    /// <summary>Completes an outline from its right half, given from back to front.</summary>
    public static Vector2[] Mirror(IReadOnlyList<Vector2> rightHalf)
    {
        var corners = new List<Vector2>(rightHalf);
        for (int i = rightHalf.Count - 1; i >= 0; i--)
            if (rightHalf[i].X > 0.001f)
                corners.Add(new(-rightHalf[i].X, rightHalf[i].Y));
        return [.. corners];
    }

    /// <summary>Shrinks the outline by a distance. Corners with a smaller radius collapse to a point instead of inverting.</summary>
    public static Vector2[] Inset(IReadOnlyList<Vector2> corners, float step)
    {
        int count = corners.Count;
        var moved = new Vector2[count];
        for (int i = 0; i < count; i++)
        {
            var before = Outwards(corners[(i + count - 1) % count], corners[i]);
            var after = Outwards(corners[i], corners[(i + 1) % count]);
            moved[i] = corners[i] - (before + after) / MathF.Max(0.35f, 1 + Vector2.Dot(before, after)) * step;
        }
        for (int round = 0; round < 12 && PullFlippedTogether(corners, moved); round++) { }
        return moved;
    }

    /// <summary>The outward normal of an edge.</summary>
    public static Vector2 Outwards(Vector2 from, Vector2 to)
    {
        var way = Direction(to - from);
        return new(way.Y, -way.X);
    }

    public static Vector2 Direction(Vector2 way) => way.Length() < 1e-6f ? Vector2.UnitX : Vector2.Normalize(way);

    public static Vector2 At(float angle, float radius) => new(MathF.Cos(angle) * radius, MathF.Sin(angle) * radius);

    private static bool PullFlippedTogether(IReadOnlyList<Vector2> corners, Vector2[] moved)
    {
        bool any = false;
        for (int i = 0; i < moved.Length; i++)
        {
            int next = (i + 1) % moved.Length;
            if (Vector2.Dot(moved[next] - moved[i], corners[next] - corners[i]) >= -1e-7f)
                continue;
            moved[i] = moved[next] = (moved[i] + moved[next]) / 2;
            any = true;
        }
        return any;
    }
}
