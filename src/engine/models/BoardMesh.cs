using System.Numerics;

namespace Engine.Models;

/// <summary>
/// A block or pit of an arena, for menu stages without a floor plan. The object's height is that of the block's top or the pit's
/// opening. Submeshes: the flat face, the walls, and over a pit a lid that only writes depth.
/// </summary>
public sealed class BoardMesh : Mesh
{
    /// <summary>The outline, counter-clockwise from above.</summary>
    public Vector2[] corners = [];

    /// <summary>Height of a block above the floor.</summary>
    public float height;

    /// <summary>Depth of a pit; 0 makes a block.</summary>
    public float depth;

    private readonly List<Vector3> _vertices = [];
    private readonly List<Vector3> _normals = [];

    protected override void OnBuild()
    {
        _vertices.Clear();
        _normals.Clear();
        int[] top = AddFace(depth),
            walls = depth > 0 ? AddWalls(depth, inwards: true)
            : height > 0 ? AddWalls(height, inwards: false)
            : [];
        int[][] parts =
            depth > 0 ? [top, walls, AddFace(-0.004f)]
            : walls.Length > 0 ? [top, walls]
            : [top];
        Fill([.. _vertices], [.. _normals], [], [], [], parts);
    }

    private int[] AddFace(float below)
    {
        int first = _vertices.Count;
        foreach (var corner in corners)
            Add(new(corner, below), -Vector3.UnitZ);
        return [.. EarClipping.Cut(corners).SelectMany(ear => new[] { first + ear.a, first + ear.c, first + ear.b })];
    }

    private int[] AddWalls(float down, bool inwards)
    {
        var triangles = new List<int>();
        for (int i = 0; i < corners.Length; i++)
        {
            var from = corners[i];
            var to = corners[(i + 1) % corners.Length];
            if (inwards)
                (from, to) = (to, from);
            int first = _vertices.Count;
            var normal = new Vector3(Contour.Outwards(from, to), 0);
            foreach (var corner in (ReadOnlySpan<Vector3>)[new(from, 0), new(to, 0), new(from, down), new(to, down)])
                Add(corner, normal);
            triangles.AddRange([first, first + 1, first + 3, first, first + 3, first + 2]);
        }
        return [.. triangles];
    }

    private void Add(Vector3 vertex, Vector3 normal)
    {
        _vertices.Add(vertex);
        _normals.Add(normal);
    }
}
