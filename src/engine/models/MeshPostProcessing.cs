/*
 * Rewrites the vertex and index lists of a MeshBuilder. Model.Finish runs Split before it computes
 * the light per vertex, then JoinOutward while equal positions still have separate normals, and
 * Weld last; Keep does the removal for HiddenFaceRemoval. Split only appends vertices, but Weld
 * and Keep renumber them, so indices taken earlier no longer fit.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>Steps that run on the whole mesh of a model, after all parts are added.</summary>
internal static class MeshPostProcessing
{
    /// <summary>
    /// Each round halves the edges that are too long, so four rounds bring one of 16 times the
    /// limit down to it.
    /// </summary>
    private const int longestSplit = 4;

    /// <summary>Splits long edges, because ambient occlusion is stored in the vertices.</summary>
    public static void Split(MeshBuilder builder, float longest)
    {
        for (int round = 0; round < longestSplit; round++)
        {
            var middles = new Dictionary<(int, int), int>();
            var split = new List<int>(builder.triangles.Count);
            for (int i = 0; i < builder.triangles.Count; i += 3)
            {
                var a = builder.triangles[i];
                var b = builder.triangles[i + 1];
                var c = builder.triangles[i + 2];
                SplitTriangle(split, a, b, c, Middle(a, b), Middle(b, c), Middle(c, a));
            }
            builder.triangles = split;
            if (middles.Count == 0)
                return;

            int Middle(int from, int to)
            {
                var start = builder.corners[from];
                var end = builder.corners[to];
                // -1 marks an edge that stays whole. The length alone decides, so triangles with
                // separate vertices along an edge still split alike and leave no crack.
                if (Vector3.Distance(start.position, end.position) <= longest)
                    return -1;
                // Sorted, because the neighbouring triangle walks the same edge the other way and
                // should find the same middle.
                var edge = from < to ? (from, to) : (to, from);
                if (middles.TryGetValue(edge, out int known))
                    return known;
                // Corner is a struct, so this changes a copy, which keeps the paint, shade and
                // glow of the first end.
                start.position = (start.position + end.position) / 2;
                // The tiny offset prevents a zero sum for opposite normals, which would normalise
                // to NaN.
                start.normal = start.outward = Vector3.Normalize(start.normal + end.normal + new Vector3(1e-5f));
                builder.corners.Add(start);
                return middles[edge] = builder.corners.Count - 1;
            }
        }
    }

    /// <summary>Smooths the outline normals of vertices at the same position, so that the outline has no gaps.</summary>
    public static void JoinOutward(MeshBuilder builder)
    {
        var sums = new Dictionary<(int, int, int), Vector3>();
        foreach (var corner in builder.corners)
        {
            // Positions that round to the same multiple of 0.002 count as one.
            var key = Grid(corner.position, 500);
            sums[key] = sums.GetValueOrDefault(key) + corner.normal;
        }
        for (int i = 0; i < builder.corners.Count; i++)
        {
            var corner = builder.corners[i];
            var sum = sums[Grid(corner.position, 500)];
            // Opposite normals cancel out, as on a thin sheet; then each side keeps its own.
            corner.outward = sum.Length() < 1e-4f ? corner.normal : Vector3.Normalize(sum);
            builder.corners[i] = corner;
        }
    }

    /// <summary>Merges identical vertices.</summary>
    public static void Weld(MeshBuilder builder)
    {
        // The outward and sky values are not compared, so merged vertices take those of the first.
        var known = new Dictionary<((int, int, int), (int, int, int), Paint, int, int), int>();
        var kept = new List<Corner>();
        var newPlaces = new int[builder.corners.Count];
        for (int i = 0; i < newPlaces.Length; i++)
        {
            var corner = builder.corners[i];
            var key = (
                Grid(corner.position, 1000),
                Grid(corner.normal, 20),
                corner.paint,
                (int)(corner.shade * 50),
                (int)(corner.glow * 10)
            );
            if (!known.TryGetValue(key, out newPlaces[i]))
            {
                known[key] = newPlaces[i] = kept.Count;
                kept.Add(corner);
            }
        }
        var triangles = new List<int>(builder.triangles.Count);
        for (int i = 0; i < builder.triangles.Count; i += 3)
        {
            var a = newPlaces[builder.triangles[i]];
            var b = newPlaces[builder.triangles[i + 1]];
            var c = newPlaces[builder.triangles[i + 2]];
            // Merging can collapse a small triangle to a line or point.
            if (a != b && b != c && a != c)
                triangles.AddRange([a, b, c]);
        }
        builder.corners = kept;
        builder.triangles = triangles;
    }

    /// <summary>Removes all triangles that fail the test, and unused vertices.</summary>
    public static void Keep(MeshBuilder builder, Func<int, bool> isKept)
    {
        var newPlaces = new Dictionary<int, int>();
        var corners = new List<Corner>();
        var triangles = new List<int>();
        for (int i = 0; i < builder.triangles.Count; i++)
        {
            // The test runs three times per triangle and must answer alike each time, or the index
            // list would fall out of step.
            if (!isKept(i / 3))
                continue;
            int old = builder.triangles[i];
            if (!newPlaces.TryGetValue(old, out int place))
            {
                newPlaces[old] = place = corners.Count;
                corners.Add(builder.corners[old]);
            }
            triangles.Add(place);
        }
        builder.corners = corners;
        builder.triangles = triangles;
    }

    private static (int, int, int) Grid(Vector3 value, float steps) =>
        ((int)MathF.Round(value.X * steps), (int)MathF.Round(value.Y * steps), (int)MathF.Round(value.Z * steps));

    private static void SplitTriangle(List<int> into, int a, int b, int c, int ab, int bc, int ca)
    {
        int splits = (ab >= 0 ? 1 : 0) + (bc >= 0 ? 1 : 0) + (ca >= 0 ? 1 : 0);
        if (splits == 0)
        {
            into.AddRange([a, b, c]);
            return;
        }
        if (splits == 3)
        {
            into.AddRange([a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca]);
            return;
        }
        // Turns the triangle, which keeps its winding, until ab is split and, with two splits, ca
        // is the whole edge: middles (-1, 7, 8) become (7, 8, -1) after one turn.
        while (ab < 0 || (splits == 2 && bc < 0))
            (a, b, c, ab, bc, ca) = (b, c, a, bc, ca, ab);
        // With one split the cut runs to the opposite corner; with two, corner b is cut off and
        // the rest is halved from a to bc.
        if (splits == 1)
            into.AddRange([a, ab, c, ab, b, c]);
        else
            into.AddRange([ab, b, bc, a, ab, bc, a, bc, c]);
    }
}
