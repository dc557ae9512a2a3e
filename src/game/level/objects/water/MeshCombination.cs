using System.Numerics;

namespace Game;

/// <summary>Puts meshes into one, whose submeshes they become.</summary>
public static class MeshCombination
{
    /// <param name="parts">Each with how far it is moved along z.</param>
    public static Mesh Combine(params ReadOnlySpan<(Mesh mesh, float z)> parts)
    {
        var vertices = new List<Vector3>();
        var uv = new List<Vector2>();
        var colors = new List<Color32>();
        var triangles = new List<int[]>();
        foreach (var (mesh, z) in parts)
        {
            int first = vertices.Count;
            foreach (var vertex in mesh.vertices)
                vertices.Add(vertex + new Vector3(0, 0, z));
            uv.AddRange(mesh.uv);
            colors.AddRange(mesh.colors.Length > 0 ? mesh.colors : Enumerable.Repeat<Color32>(Color.white, mesh.vertices.Length));
            foreach (int[] submesh in mesh.triangles)
                triangles.Add(Array.ConvertAll(submesh, corner => first + corner));
        }
        var combined = new Mesh
        {
            vertices = [.. vertices],
            uv = [.. uv],
            colors = [.. colors],
            triangles = [.. triangles],
        };
        combined.RecalculateNormals();
        return combined;
    }
}
