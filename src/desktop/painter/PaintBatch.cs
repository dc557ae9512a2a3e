/*
 * Collects coloured, textured polygons in two growing arrays and draws them with few calls. Begin
 * sets the window size, Use opens a draw call, AddConvex appends vertices and indices to it, and
 * Flush uploads the arrays, draws and empties the batch. After a flush or Clear, Use must be
 * called again before the next shape. The GPU buffers are kept between flushes and replaced when
 * the arrays have outgrown them.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>A vertex of the interface: window pixels from the lower left corner, texture coordinates from the upper left.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct PaintVertex(Vector2 position, Vector2 uv, Color32 color)
{
    public Vector2 position = position;
    public Vector2 uv = uv;
    public Color32 color = color;
}

/// <summary>How a texture is blended.</summary>
internal enum PaintBlend
{
    /// <summary>Premultiplied alpha, as Skia draws it.</summary>
    Premultiplied,

    /// <summary>Straight alpha, as in image files.</summary>
    Straight,

    /// <summary>Additive.</summary>
    Additive,
}

/// <summary>Batches the interface: consecutive shapes with one texture and blend mode share a draw call.</summary>
internal sealed unsafe class PaintBatch
{
    /// <summary>
    /// Its indices end where the next draw call begins, or at _indexCount for the last one.
    /// </summary>
    private struct DrawCall
    {
        public uint texture;
        public PaintBlend blend;
        public int firstIndex;
    }

    private const int typeFloat = 0x1406;
    private const int typeUnsignedByte = 0x1401;

    private readonly ShaderProgram _shader = new ShaderLibrary().Get("interface", closeUp: false);
    private readonly uint _array = Rlgl.LoadVertexArray();
    private readonly List<DrawCall> _drawCalls = [];
    private uint _vertexBuffer;
    private uint _indexBuffer;
    /// <summary>
    /// Sizes of the GPU buffers in elements. They start at 0, so the first upload creates the
    /// buffers.
    /// </summary>
    private int _vertexRoom;
    private int _indexRoom;
    private int _vertexCount;
    private int _indexCount;
    private PaintVertex[] _vertices = new PaintVertex[4096];
    private uint[] _indices = new uint[6144];
    private Vector2 _toShare;

    /// <summary>Draw calls since the window opened.</summary>
    public int draws { get; private set; }

    /// <summary>
    /// Positions are converted when they are added, so this must come first. In a window 800 wide,
    /// x = 200 becomes 200 * 2 / 800 - 1 = -0.5.
    /// </summary>
    public void Begin(int width, int height) => _toShare = new(2f / width, 2f / height);

    /// <summary>Sets the texture and blend mode of the shapes that follow.</summary>
    public void Use(uint texture, PaintBlend blend)
    {
        if (_drawCalls.Count > 0 && _drawCalls[^1] is var last && last.texture == texture && last.blend == blend)
            return;
        _drawCalls.Add(
            new()
            {
                texture = texture,
                blend = blend,
                firstIndex = _indexCount,
            }
        );
    }

    /// <summary>Adds a convex polygon as a triangle fan. Its corners are in winding order.</summary>
    public void AddConvex(ReadOnlySpan<PaintVertex> corners)
    {
        // Read before AddVertices moves the count. Five corners, for example, give three
        // triangles: 0 1 2, 0 2 3 and 0 3 4.
        uint first = (uint)_vertexCount;
        AddVertices(corners);
        var indices = AddIndices((corners.Length - 2) * 3);
        for (int i = 0; i < corners.Length - 2; i++)
        {
            indices[i * 3] = first;
            indices[i * 3 + 1] = first + (uint)i + 1;
            indices[i * 3 + 2] = first + (uint)i + 2;
        }
    }

    /// <summary>
    /// Also called by the atlas in the middle of a frame, since queued shapes still need the
    /// texture that it is about to unload.
    /// </summary>
    public void Flush()
    {
        if (_indexCount > 0)
        {
            Upload();
            // Mirrored shapes have the opposite winding and would vanish with culling.
            Rlgl.DisableBackfaceCulling();
            Rlgl.EnableColorBlend();
            _shader.Bind(default);
            Rlgl.ActiveTextureSlot(ShaderProgram.mainTextureUnit);
            Rlgl.EnableVertexArray(_array);
            for (int i = 0; i < _drawCalls.Count; i++)
                Draw(_drawCalls[i], i + 1 < _drawCalls.Count ? _drawCalls[i + 1].firstIndex : _indexCount);
            // Leaves straight alpha blending set for whatever is drawn next.
            Gl.SetBlend(Gl.sourceAlpha, Gl.oneMinusSourceAlpha, Gl.sourceAlpha, Gl.oneMinusSourceAlpha);
            Rlgl.EnableBackfaceCulling();
            Rlgl.DisableVertexArray();
            Rlgl.DisableTexture();
            Rlgl.DisableShader();
        }
        // Runs without indices too, to drop draw calls that received no shapes.
        Clear();
    }

    public void Clear()
    {
        _vertexCount = 0;
        _indexCount = 0;
        _drawCalls.Clear();
    }

    private void Draw(in DrawCall drawCall, int end)
    {
        // Happens when Use was followed by another Use before any shape was added.
        if (end == drawCall.firstIndex)
            return;
        draws++;
        Rlgl.EnableTexture(drawCall.texture);
        // Premultiplied colours already contain their alpha, so their factor is one; additive
        // shapes keep the full background. The last two factors accumulate coverage: 0.5 over 0.5
        // gives 0.75.
        Gl.SetBlend(
            drawCall.blend == PaintBlend.Premultiplied ? Gl.one : Gl.sourceAlpha,
            drawCall.blend == PaintBlend.Additive ? Gl.one : Gl.oneMinusSourceAlpha,
            Gl.one,
            Gl.oneMinusSourceAlpha
        );
        Gl.DrawTriangles(drawCall.firstIndex, end - drawCall.firstIndex);
    }

    private void AddVertices(ReadOnlySpan<PaintVertex> corners)
    {
        // Doubling once is enough, as a polygon has at most 16 corners and the array at least 4096
        // places.
        if (_vertexCount + corners.Length > _vertices.Length)
            Array.Resize(ref _vertices, _vertices.Length * 2);
        // Takes the blend mode from the latest draw call, so it fails if Use wasn't called.
        bool premultiplied = _drawCalls[^1].blend == PaintBlend.Premultiplied;
        foreach (ref readonly var corner in corners)
        {
            ref var vertex = ref _vertices[_vertexCount++];
            vertex = corner;
            vertex.position = vertex.position * _toShare - Vector2.One;
            if (premultiplied)
                vertex.color = Premultiply(vertex.color);
        }
    }

    private Span<uint> AddIndices(int count)
    {
        if (_indexCount + count > _indices.Length)
            Array.Resize(ref _indices, _indices.Length * 2);
        _indexCount += count;
        // The span looks into the current array, so fill it before the next call, which may
        // replace that array.
        return _indices.AsSpan(_indexCount - count, count);
    }

    /// <summary>
    /// Integer division rounds down: a red of 200 with an alpha of 128 becomes 100.
    /// </summary>
    private static Color32 Premultiply(Color32 color) =>
        color.a == 255
            ? color
            : new((byte)(color.r * color.a / 255), (byte)(color.g * color.a / 255), (byte)(color.b * color.a / 255), color.a);

    private void Upload()
    {
        // If either array has outgrown its buffer, both buffers are replaced.
        if (_vertices.Length > _vertexRoom || _indices.Length > _indexRoom)
            Grow();
        fixed (PaintVertex* data = _vertices)
            Gl.Replace(_vertexBuffer, data, _vertexRoom * sizeof(PaintVertex), _vertexCount * sizeof(PaintVertex));
        fixed (uint* data = _indices)
            Gl.Replace(_indexBuffer, data, _indexRoom * sizeof(uint), _indexCount * sizeof(uint));
    }

    private void Grow()
    {
        _vertexRoom = _vertices.Length;
        _indexRoom = _indices.Length;
        if (_vertexBuffer != 0)
        {
            Rlgl.UnloadVertexBuffer(_vertexBuffer);
            Rlgl.UnloadVertexBuffer(_indexBuffer);
        }
        // The vertex array records the attributes and the index buffer, so it must be bound while
        // they are set.
        Rlgl.EnableVertexArray(_array);
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, _vertexRoom * sizeof(PaintVertex), true);
        // The offsets 0, 8 and 16 follow the field order of PaintVertex: two vectors of 8 bytes,
        // then four colour bytes, which are normalised to 0 to 1. Change both together.
        Rlgl.SetVertexAttribute(0, 2, typeFloat, false, sizeof(PaintVertex), 0);
        Rlgl.SetVertexAttribute(1, 2, typeFloat, false, sizeof(PaintVertex), 8);
        Rlgl.SetVertexAttribute(3, 4, typeUnsignedByte, true, sizeof(PaintVertex), 16);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.EnableVertexAttribute(3);
        _indexBuffer = Rlgl.LoadVertexBufferElement(null, _indexRoom * sizeof(uint), true);
        Rlgl.DisableVertexArray();
    }
}
