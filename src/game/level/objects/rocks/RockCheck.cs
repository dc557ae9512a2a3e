using System.Numerics;

namespace Game;

/// <summary>Finds gaps in a rock: edges that only one triangle has.</summary>
internal static class RockCheck
{
    /// <summary>The top, the side and the cracks have vertices of their own, which lie this close together along a cut.</summary>
    private const float closeness = 0.002f;

    /// <summary>The middle of an open edge above the rock's foot; null when the surface is closed.</summary>
    public static Vector3? FindGap(Mesh mesh, float height)
    {
        int[] places = NumberPlaces(mesh.vertices);
        var open = new Dictionary<(int from, int to), int>();
        foreach (int[] triangles in mesh.triangles)
            for (int i = 0; i < triangles.Length; i++)
            {
                int from = places[triangles[i]],
                    to = places[triangles[i % 3 == 2 ? i - 2 : i + 1]];
                if (from == to)
                    continue;
                // The neighbour runs along a shared edge the other way.
                if (open.TryGetValue((to, from), out int count))
                    SetCount(open, (to, from), count - 1);
                else
                    SetCount(open, (from, to), open.GetValueOrDefault((from, to)) + 1);
            }
        foreach (var (from, to) in open.Keys)
        {
            var middle = (mesh.vertices[from] + mesh.vertices[to]) / 2;
            if (middle.Z < -height / 4) // the foot stands on the floor, and is open
                return middle;
        }
        return null;
    }

    private static void SetCount(Dictionary<(int, int), int> edges, (int, int) edge, int count)
    {
        if (count == 0)
            edges.Remove(edge);
        else
            edges[edge] = count;
    }

    /// <summary>For each vertex the first one at its place.</summary>
    private static int[] NumberPlaces(Vector3[] vertices)
    {
        var places = new int[vertices.Length];
        for (int i = 0; i < vertices.Length; i++)
            places[i] = Array.FindIndex(vertices, other => Vector3.DistanceSquared(other, vertices[i]) < closeness * closeness);
        return places;
    }
}
