using System.Numerics;

namespace Engine;

/// <summary>A triangle mesh; the window uploads it when it is first drawn. Front faces are clockwise.</summary>
public class Mesh : Asset
{
    [Authored]
    private Vector3[] _vertices = [];

    [Authored]
    private Vector3[] _normals = [];

    [Authored]
    private Vector3[] _outlineNormals = [];

    [Authored]
    private Vector2[] _uv = [];

    [Authored]
    private Color32[] _colors = [];

    [Authored]
    private int[][] _triangles = [];

    /// <summary>The window's GPU copy.</summary>
    internal object? view;
    private readonly Lock _building = new();
    private volatile bool _built;
    private Bounds _bounds;
    private int _boundsVersion;

    /// <summary>Whether the window holds a copy on the graphics card.</summary>
    public bool isUploaded => view != null;

    public Vector3[] vertices
    {
        get
        {
            Build();
            return _vertices;
        }
        set
        {
            _vertices = value;
            Changed();
        }
    }
    public Vector3[] normals
    {
        get
        {
            Build();
            return _normals;
        }
        set
        {
            _normals = value;
            Changed();
        }
    }

    /// <summary>Smoothed normals along which the outline is pushed out; when empty, the normals are used.</summary>
    public Vector3[] outlineNormals
    {
        get
        {
            Build();
            return _outlineNormals;
        }
        set
        {
            _outlineNormals = value;
            Changed();
        }
    }
    public Vector2[] uv
    {
        get
        {
            Build();
            return _uv;
        }
        set
        {
            _uv = value;
            Changed();
        }
    }
    public Color32[] colors
    {
        get
        {
            Build();
            return _colors;
        }
        set
        {
            _colors = value;
            Changed();
        }
    }

    /// <summary>The vertex indices of each submesh; a renderer has one material for each.</summary>
    public int[][] triangles
    {
        get
        {
            Build();
            return _triangles;
        }
        set
        {
            _triangles = value;
            Changed();
        }
    }

    /// <summary>A simplified mesh for shadows and outlines; null: use this mesh.</summary>
    public virtual Mesh? standIn => null;

    /// <summary>A more detailed level of detail for close views in menus; null: use this mesh.</summary>
    public virtual Mesh? closeUp => null;

    /// <summary>A less detailed level of detail for tanks when many are in view; null: use this mesh.</summary>
    public virtual Mesh? inCrowd => null;

    /// <summary>Whether the arrays can be read without generating them first.</summary>
    public bool isBuilt => _built;

    /// <summary>Counts changes, so that the window knows when to upload again.</summary>
    public int version { get; private set; } = 1;

    public Bounds bounds
    {
        get
        {
            Build();
            if (_boundsVersion != version)
                MeasureBounds();
            return _bounds;
        }
    }

    /// <summary>Call this after writing into the arrays.</summary>
    public void Changed() => version++;

    /// <summary>Lets the window's copy go. The window makes another one when it draws the mesh again.</summary>
    public void FreeUpload() => view = null;

    /// <summary>Generates the mesh now, if it is made from a description. Thread-safe, to do it ahead of time.</summary>
    public void Build()
    {
        if (_built)
            return;
        lock (_building)
        {
            if (_built)
                return;
            OnBuild();
            _built = true;
        }
    }

    /// <summary>Generates the arrays and calls <see cref="Fill"/>. Runs when they are first read.</summary>
    protected virtual void OnBuild() { }

    /// <summary>The description has changed: generates the mesh again when it is next read.</summary>
    protected void Forget()
    {
        _built = false;
        Changed();
    }

    protected void Fill(Vector3[] vertices, Vector3[] normals, Vector3[] outlineNormals, Vector2[] uv, Color32[] colors, int[][] triangles)
    {
        _vertices = vertices;
        _normals = normals;
        _outlineNormals = outlineNormals;
        _uv = uv;
        _colors = colors;
        _triangles = triangles;
    }

    /// <summary>Sets each vertex normal to the mean of its faces' normals, weighted by area.</summary>
    public void RecalculateNormals()
    {
        var found = new Vector3[vertices.Length];
        foreach (var indices in _triangles)
            for (int i = 2; i < indices.Length; i += 3)
            {
                var a = indices[i - 2];
                var b = indices[i - 1];
                var c = indices[i];
                var face = Vector3.Cross(_vertices[b] - _vertices[a], _vertices[c] - _vertices[a]);
                found[a] += face;
                found[b] += face;
                found[c] += face;
            }
        for (int i = 0; i < found.Length; i++)
            if (found[i] != Vector3.Zero)
                found[i] = Vector3.Normalize(found[i]);
        normals = found;
    }

    private void MeasureBounds()
    {
        _boundsVersion = version;
        if (_vertices.Length == 0)
        {
            _bounds = default;
            return;
        }
        Vector3 min = _vertices[0],
            max = min;
        foreach (var vertex in _vertices)
        {
            min = Vector3.Min(min, vertex);
            max = Vector3.Max(max, vertex);
        }
        _bounds = Bounds.Between(min, max);
    }
}
