/*
 * Cut shrinks a list of indices into the outline by one corner per pass: FindRoundest picks the
 * best ear to cut off as a triangle, and when there is none, FindFlat picks a corner to drop
 * without one. The outline must run counter-clockwise, since an ear needs a positive area. The
 * returned indices refer to the caller's list, so MeshBuilder can offset them by its first vertex.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>Triangulates a simple polygon. Prefers compact triangles, because long thin ones shade badly.</summary>
internal static class EarClipping
{
    public static List<(int a, int b, int c)> Cut(IReadOnlyList<Vector2> corners)
    {
        var triangles = new List<(int, int, int)>();
        var left = new List<int>();
        // A corner within 2e-4 of its successor is skipped, since an edge without length gives no
        // usable area.
        for (int i = 0; i < corners.Count; i++)
            if (Vector2.Distance(corners[i], corners[(i + 1) % corners.Count]) > 2e-4f)
                left.Add(i);
        while (left.Count > 3)
        {
            int ear = FindRoundest(corners, left);
            if (ear >= 0)
                triangles.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            // Removing a corner in both cases makes the loop end even for an outline without ears.
            left.RemoveAt(ear >= 0 ? ear : FindFlat(corners, left));
        }
        if (left.Count == 3)
            triangles.Add((left[0], left[1], left[2]));
        return triangles;
    }

    private static int FindRoundest(IReadOnlyList<Vector2> corners, List<int> left)
    {
        int best = -1;
        float bestQuality = -1;
        for (int i = 0; i < left.Count; i++)
        {
            var a = corners[left[(i + left.Count - 1) % left.Count]];
            var b = corners[left[i]];
            var c = corners[left[(i + 1) % left.Count]];
            float area = Cross(b - a, c - b);
            if (area <= 1e-9f)
                continue;
            // Doubled area over the sum of squared sides does not depend on size: 0.289 for an
            // equilateral triangle, 0.25 for a right-angled one with equal legs, near 0 for a
            // sliver.
            float quality = area / ((a - c).LengthSquared() + (b - a).LengthSquared() + (c - b).LengthSquared());
            if (quality > bestQuality && IsEmpty(corners, left, a, b, c))
            {
                best = i;
                bestQuality = quality;
            }
        }
        return best;
    }

    private static bool IsEmpty(IReadOnlyList<Vector2> corners, List<int> left, Vector2 a, Vector2 b, Vector2 c)
    {
        foreach (int index in left)
        {
            var point = corners[index];
            // Compares positions, not indices, so a second corner at the same place does not block
            // the ear.
            if (Near(point, a) || Near(point, b) || Near(point, c))
                continue;
            if (Cross(b - a, point - a) >= -1e-7f && Cross(c - b, point - b) >= -1e-7f && Cross(a - c, point - c) >= -1e-7f)
                return false;
        }
        return true;
    }

    /// <summary>A corner without area; the first one when there is none.</summary>
    private static int FindFlat(IReadOnlyList<Vector2> corners, List<int> left)
    {
        for (int i = 0; i < left.Count; i++)
        {
            var a = corners[left[(i + left.Count - 1) % left.Count]];
            var b = corners[left[i]];
            var c = corners[left[(i + 1) % left.Count]];
            if (MathF.Abs(Cross(b - a, c - b)) <= 1e-6f)
                return i;
        }
        return 0;
    }

    private static bool Near(Vector2 a, Vector2 b) => (a - b).LengthSquared() < 1e-8f;

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
