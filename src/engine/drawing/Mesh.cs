using System.Numerics;

namespace Engine;

/// <summary>Triangles as arrays; the window uploads them when they are first drawn. Faces run clockwise seen from outside.</summary>
public class Mesh : Asset
{
    public Vector3[] vertices = [];
    public Vector3[] normals = [];
    public Vector2[] uv = [];
    public Color32[] colors = [];
    /// <summary>The indices of each part; a renderer's materials go by part.</summary>
    public int[][] triangles = [];

    /// <summary>Grows with every change, so that the window knows when to upload again.</summary>
    public int version { get; private set; } = 1;
    public Bounds bounds { get { if (_boundsVersion != version) MeasureBounds(); return _bounds; } }

    private Bounds _bounds;
    private int _boundsVersion;

    /// <summary>To be called after writing to the arrays.</summary>
    public void Changed() => version++;

    private void MeasureBounds()
    {
        _boundsVersion = version;
        if (vertices.Length == 0) { _bounds = default; return; }
        Vector3 min = vertices[0], max = min;
        foreach (var vertex in vertices) { min = Vector3.Min(min, vertex); max = Vector3.Max(max, vertex); }
        _bounds = Bounds.Between(min, max);
    }
}
