using System.Numerics;

namespace Game;

/// <summary>
/// Triangulates simple polygons by ear clipping, and builds flat meshes for the level. Rings are open and clockwise; a
/// counter-clockwise ring gives no triangles.
/// </summary>
public static class Triangulator
{
    /// <summary>
    /// Returns three indices per triangle, or null for fewer than three points. If it gets stuck, returns the triangles found so
    /// far.
    /// </summary>
    public static int[]? Triangulate(IReadOnlyList<IntVector2> points)
    {
        var converted = new List<Vector2>(points.Count);
        foreach (var point in points)
            converted.Add((Vector2)point);
        return Triangulate(converted);
    }

    public static int[]? Triangulate(List<Vector2> points)
    {
        if (points.Count < 3)
            return null;
        var indices = new List<int>((points.Count - 2) * 3);
        AddTrianglesToList(points, indices);
        return [.. indices];
    }

    /// <summary>Triangle fan of a convex ring.</summary>
    public static int[] GetConvexTriangles(int vertexCount)
    {
        var indices = new int[3 * vertexCount - 6];
        for (int i = 2; i < vertexCount; i++)
        {
            indices[3 * i - 6] = 0;
            indices[3 * i - 5] = i - 1;
            indices[3 * i - 4] = i;
        }
        return indices;
    }

    /// <summary>
    /// Creates a flat mesh with one vertex per point, relative to the middle of their bounding box. That is returned as center, in world units.
    /// </summary>
    public static Mesh CreateMesh(IReadOnlyList<IntVector2> points, out Vector3 center)
    {
        var vertices = new Vector3[points.Count];
        for (int i = 0; i < vertices.Length; i++)
            vertices[i] = (Vector3)points[i];
        center = BoundsUtilities.CreateBoundsFromVectors(vertices).center;
        for (int i = 0; i < vertices.Length; i++)
            vertices[i] -= center;

        var mesh = new Mesh
        {
            vertices = vertices,
            uv = new Vector2[vertices.Length],
            triangles = [Triangulate(points) ?? []],
        };
        mesh.RecalculateNormals();
        return mesh;
    }

    /// <summary>
    /// Creates a closed strip between a ring and its inner counterpart. The texture repeats a whole number of times; vertex colours
    /// fade from transparent at the ring to white inside.
    /// </summary>
    public static Mesh CreateMeshStrip(Vector2[] points, Vector2[] interiorPoints, float width, float textureScale)
    {
        int count = points.Length;
        var lengths = new float[count + 1];
        for (int i = 0; i < count; i++)
            lengths[i + 1] = lengths[i] + Vector2.Distance(points[i], points[(i + 1) % count]);
        float repeats = lengths[count] / textureScale,
            stretch = Maths.RoundToInt(repeats) / repeats;

        var mesh = new Mesh
        {
            vertices = new Vector3[2 * count + 2],
            uv = new Vector2[2 * count + 2],
            colors = new Color32[2 * count + 2],
            triangles = [new int[6 * count]],
        };
        for (int i = 0, outer = 0; i <= count; i++, outer += 2)
        {
            mesh.vertices[outer] = new(points[i % count], 0);
            mesh.vertices[outer + 1] = new(interiorPoints[i % count], 0);
            mesh.uv[outer] = new(stretch * lengths[i], 0);
            mesh.uv[outer + 1] = new(stretch * lengths[i], stretch * width);
            mesh.colors[outer] = Color.clear;
            mesh.colors[outer + 1] = Color.white;
            if (i < count)
                new[] { outer, outer + 1, outer + 2, outer + 2, outer + 1, outer + 3 }.CopyTo(mesh.triangles[0], 6 * i);
        }
        return mesh;
    }

    private static void AddTrianglesToList(List<Vector2> points, List<int> indices)
    {
        if (points.Count < 3)
            return;
        if (points.Count == 3)
        {
            indices.AddRange([0, 1, 2]);
            return;
        }
        var ring = new int[points.Count]; // reversed, so that convex corners turn left
        for (int i = 0; i < ring.Length; i++)
            ring[i] = ring.Length - 1 - i;

        int left = ring.Length;
        for (int attempts = 2 * left, v = left - 1; left > 2; attempts--)
        {
            if (attempts == 0)
                return;
            int u = v < left ? v : 0;
            v = u + 1 < left ? u + 1 : 0;
            int w = v + 1 < left ? v + 1 : 0;
            if (!Snip(points, u, v, w, left, ring))
                continue;
            indices.AddRange([ring[u], ring[v], ring[w]]);
            ring.AsSpan(v + 1, left - v - 1).CopyTo(ring.AsSpan(v));
            left--;
            attempts = 2 * left + 1;
        }
        indices.Reverse();
    }

    /// <summary>Whether the corner at v is an ear: it turns left, and its triangle contains no other corner.</summary>
    private static bool Snip(List<Vector2> points, int u, int v, int w, int left, int[] ring)
    {
        Vector2 a = points[ring[u]],
            b = points[ring[v]],
            c = points[ring[w]];
        if (Cross(b - a, c - a) <= 0)
            return false;
        for (int i = 0; i < left; i++)
        {
            if (i == u || i == v || i == w)
                continue;
            var point = points[ring[i]];
            // A ring with bridges visits points twice, and such a duplicate does not block the ear.
            if (point.Approximately(a) || point.Approximately(b) || point.Approximately(c))
                continue;
            if (InsideTriangle(a, b, c, point))
                return false;
        }
        return true;
    }

    private static bool InsideTriangle(Vector2 a, Vector2 b, Vector2 c, Vector2 point) =>
        Cross(c - b, point - b) >= 0 && Cross(a - c, point - c) >= 0 && Cross(b - a, point - a) >= 0;

    /// <summary>Uses double precision, which is exact for grid points.</summary>
    private static double Cross(Vector2 left, Vector2 right) => (double)left.X * right.Y - (double)left.Y * right.X;
}
