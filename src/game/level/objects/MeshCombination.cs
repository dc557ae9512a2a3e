using System.Numerics;

namespace Game;

/// <summary>Puts meshes into one.</summary>
public static class MeshCombination
{
    /// <summary>The submeshes of the parts become those of the result. Parts keep their normals, if they have any.</summary>
    /// <param name="parts">Each with how far it is moved along z.</param>
    public static Mesh Combine(params IReadOnlyList<(Mesh mesh, float z)> parts)
    {
        var vertices = new List<Vector3>();
        var normals = new List<Vector3>();
        var uv = new List<Vector2>();
        var colors = new List<Color32>();
        var triangles = new List<int[]>();
        foreach (var (mesh, z) in parts)
        {
            int first = vertices.Count,
                count = mesh.vertices.Length;
            if (mesh.normals.Length == 0)
                mesh.RecalculateNormals();
            foreach (var vertex in mesh.vertices)
                vertices.Add(vertex + new Vector3(0, 0, z));
            normals.AddRange(mesh.normals);
            uv.AddRange(mesh.uv.Length > 0 ? mesh.uv : new Vector2[count]);
            colors.AddRange(mesh.colors.Length > 0 ? mesh.colors : Enumerable.Repeat<Color32>(Color.white, count));
            foreach (int[] submesh in mesh.triangles)
                triangles.Add(Array.ConvertAll(submesh, corner => first + corner));
        }
        return new()
        {
            vertices = [.. vertices],
            normals = [.. normals],
            uv = [.. uv],
            colors = [.. colors],
            triangles = [.. triangles],
        };
    }

    /// <summary>The same, with a single submesh.</summary>
    public static Mesh Merge(List<Mesh> parts)
    {
        var merged = Combine(parts.ConvertAll(static part => (part, 0f)));
        merged.triangles =
        [
            [.. merged.triangles.SelectMany(static corners => corners)],
        ];
        return merged;
    }
}
