/*
 * Cuts the triangles of a mesh along lines of constant X, then of constant Y, seen in the XY
 * plane. SubdivideMesh runs each line over a working list, where SplitTriangle replaces a crossed
 * triangle with three pieces that later lines can cut again. AddVertex looks up each cut point by
 * its cell, so pieces can share vertices. Vertices are only appended, which keeps existing indices
 * valid, and the index list is rebuilt at the end.
 */
using System.Numerics;

namespace Game;

/// <summary>A triangle as vertex indices.</summary>
public struct MeshSubdivisionTriangle(int vertex0, int vertex1, int vertex2)
{
    public int vertex0 = vertex0;
    public int vertex1 = vertex1;
    public int vertex2 = vertex2;
}

/// <summary>Subdivides a mesh along a horizontal grid, to give it more vertices for vertex colours.</summary>
public static class MeshSubdivision
{
    /// <summary>Changes the lists in place. New vertices within the tolerance of another are merged with it.</summary>
    public static void SubdivideMesh(List<Vector3> vertices, List<int> triangles, float spacing, float mergeTolerance)
    {
        if (spacing <= 0 || mergeTolerance <= 0)
            return;
        // Scales positions so that one cell is mergeTolerance wide: with 0.1, the coordinates 0.48
        // and 0.52 both round to cell 5 and count as the same.
        float multiplier = 1 / mergeTolerance;
        var indicesByCell = new Dictionary<IntVector3, int>(vertices.Count);
        Vector3 min = new(float.MaxValue),
            max = new(float.MinValue);
        for (int i = 0; i < vertices.Count; i++)
        {
            // Add throws on a duplicate key, so the input vertices must lie in different cells.
            indicesByCell.Add(new(vertices[i] * multiplier), i);
            min = Vector3.Min(min, vertices[i]);
            max = Vector3.Max(max, vertices[i]);
        }
        var working = new List<MeshSubdivisionTriangle>(triangles.Count / 3);
        // One or two leftover indices at the end form no triangle and are gone after the rebuild.
        for (int i = 2; i < triangles.Count; i += 3)
            working.Add(new(triangles[i - 2], triangles[i - 1], triangles[i]));

        // Visits the multiples of spacing within the bounds: 0.3 to 2.6 with spacing 1 gives lines
        // at 1 and 2. Each line reaches one unit past the mesh so that it does not end inside a
        // triangle. Without vertices the start exceeds the end and nothing runs.
        for (float k = MathF.Ceiling(min.X / spacing); k <= MathF.Floor(max.X / spacing); k++)
            SplitAll(new Line2D(new(k * spacing, max.Y + 1), new(k * spacing, min.Y - 1)));
        for (float k = MathF.Ceiling(min.Y / spacing); k <= MathF.Floor(max.Y / spacing); k++)
            SplitAll(new Line2D(new(max.X + 1, k * spacing), new(min.X - 1, k * spacing)));

        triangles.Clear();
        foreach (var triangle in working)
            triangles.AddRange([triangle.vertex0, triangle.vertex1, triangle.vertex2]);

        void SplitAll(Line2D splitLine)
        {
            int count = working.Count; // new triangles are already cut by this line
            for (int i = 0; i < count; i++)
                SplitTriangle(working, vertices, indicesByCell, splitLine, i, multiplier);
        }
    }

    private static void SplitTriangle(
        List<MeshSubdivisionTriangle> triangles,
        List<Vector3> vertices,
        Dictionary<IntVector3, int> indicesByCell,
        Line2D splitLine,
        int triangleIndex,
        float multiplier
    )
    {
        int a = triangles[triangleIndex].vertex0,
            b = triangles[triangleIndex].vertex1,
            c = triangles[triangleIndex].vertex2;
        // A triangle without two crossed edges stays whole.
        if (!Triangle2D.GetIntersectingPoints(splitLine, Flat(a), Flat(b), Flat(c), out var intersection0, out var intersection1))
            return;
        int n0 = AddCut(intersection0),
            n1 = AddCut(intersection1);
        // The intersections come in side order, which leaves three pairs. The line cuts off the
        // corner shared by both edges, and the remaining quad is split along a diagonal. Each
        // piece keeps the winding of a, b, c.
        var (cornerPiece, rest0, rest1) = (intersection0.side, intersection1.side) switch
        {
            (Triangle2DIntersectionSide.Side0, Triangle2DIntersectionSide.Side1) => (Make(n0, b, n1), Make(a, n0, n1), Make(a, n1, c)),
            (Triangle2DIntersectionSide.Side0, _) => (Make(a, n0, n1), Make(n0, b, c), Make(n0, c, n1)),
            _ => (Make(n1, n0, c), Make(a, b, n0), Make(a, n0, n1)),
        };
        // The corner piece takes the old slot, so the indices of triangles still to be visited do
        // not move.
        triangles[triangleIndex] = cornerPiece;
        triangles.Add(rest0);
        triangles.Add(rest1);

        Vector2 Flat(int vertex) => vertices[vertex].AsVector2();
        static MeshSubdivisionTriangle Make(int vertex0, int vertex1, int vertex2) => new(vertex0, vertex1, vertex2);

        int AddCut(Triangle2DIntersection cut)
        {
            // Start and end must follow the edge directions of GetIntersectingPoints, because the
            // distance is measured from start. With heights 2 and 6 and a distance of 0.25, the
            // cut is at height 3.
            var (start, end) = cut.side switch
            {
                Triangle2DIntersectionSide.Side0 => (a, b),
                Triangle2DIntersectionSide.Side1 => (b, c),
                _ => (c, a),
            };
            float height = vertices[start].Z + (vertices[end].Z - vertices[start].Z) * cut.normalizedIntersectionDistance;
            return AddVertex(vertices, indicesByCell, new(cut.intersectionPoint, height), multiplier);
        }
    }

    private static int AddVertex(List<Vector3> vertices, Dictionary<IntVector3, int> indicesByCell, Vector3 vertex, float multiplier)
    {
        // An existing vertex in the cell wins and keeps its position, so a neighbour cut at the
        // same point of a shared edge gets the same index.
        if (indicesByCell.TryGetValue(new(vertex * multiplier), out int index))
            return index;
        vertices.Add(vertex);
        return indicesByCell[new(vertex * multiplier)] = vertices.Count - 1;
    }
}
