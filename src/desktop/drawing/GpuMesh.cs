/*
 * Keeps a mesh's packed vertices and joined indices in OpenGL buffers, cached in the mesh's view
 * field. Of returns the cached object while its version and window still match, and otherwise
 * builds a new one; callers then Bind it and Draw its parts. A replaced or forgotten object
 * reaches its finalizer, which may not call OpenGL and so only queues it. FreeUnused, called on
 * the drawing thread, deletes the queued buffers.
 */
using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The vertex and index buffers of a mesh, uploaded when it is first drawn and again when it has changed.</summary>
internal sealed unsafe class GpuMesh
{
    /// <summary>
    /// The layout on the graphics card, 36 bytes per vertex. Describe repeats these offsets as
    /// numbers, so a change to the order or type of a field must be made there too.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Vertex
    {
        public Vector3 position;
        public Vector2 uv;
        public short normalX;
        public short normalY;
        public short normalZ;
        /// <summary>
        /// Fills the normal up to 8 bytes, so that the colour starts at offset 28, a multiple of 4.
        /// The attribute reads it as a fourth component.
        /// </summary>
        public short unused;
        public Color32 color;
        public sbyte outwardX;
        public sbyte outwardY;
        public sbyte outwardZ;
        public sbyte unusedToo;
    }

    private const int typeByte = 0x1400;
    private const int typeUnsignedByte = 0x1401;
    private const int typeShort = 0x1402;
    private const int typeFloat = 0x1406;

    /// <summary>The vertex colour of meshes without one: mid-grey leaves the paints unchanged.</summary>
    private static readonly Color32 _asPainted = new(127, 127, 127);
    /// <summary>
    /// Filled by the finalizer thread and emptied by the drawing thread, hence a concurrent queue.
    /// </summary>
    private static readonly ConcurrentQueue<GpuMesh> _freed = new();

    private readonly int _version;
    /// <summary>
    /// Taken at creation, to tell later whether the ids below still belong to the open window.
    /// </summary>
    private readonly int _window = Gl.window;
    private readonly uint _array;
    private readonly uint _vertices;
    private readonly uint _indices;
    /// <summary>
    /// For each part, the range of its indices in the joined index buffer.
    /// </summary>
    private readonly (int first, int count)[] _parts;

    public int partCount => _parts.Length;

    private GpuMesh(Mesh mesh)
    {
        _version = mesh.version;
        var vertices = Pack(mesh);
        _parts = new (int, int)[mesh.triangles.Length];
        // Also fills _parts.
        var indices = Join(mesh.triangles, _parts);
        _array = Rlgl.LoadVertexArray();
        // The vertex array must be bound from here on, because it records the attributes and the
        // index buffer set below.
        Rlgl.EnableVertexArray(_array);
        fixed (Vertex* data = vertices)
            _vertices = Rlgl.LoadVertexBuffer(data, vertices.Length * sizeof(Vertex), false);
        // Must follow the vertex buffer's upload, which leaves that buffer bound: each attribute
        // refers to the buffer bound at that moment.
        Describe();
        fixed (uint* data = indices)
            _indices = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(uint), false);
        Rlgl.DisableVertexArray();
    }

    /// <summary>
    /// Queuing makes the object reachable again, so its ids survive until FreeUnused. The finalizer
    /// does not run a second time, so the buffers are deleted once.
    /// </summary>
    ~GpuMesh() => _freed.Enqueue(this);

    /// <summary>The buffers of a mesh, uploaded now when they are missing or out of date.</summary>
    public static GpuMesh Of(Mesh mesh)
    {
        if (mesh.view is GpuMesh known && known._version == mesh.version && known._window == Gl.window)
            return known;
        // Comes before the constructor, which copies the mesh's arrays and notes the version they
        // belong to.
        mesh.Build();
        var made = new GpuMesh(mesh);
        mesh.view = made;
        return made;
    }

    /// <summary>Deletes the buffers that finalizers have queued. Only the drawing thread may call OpenGL.</summary>
    public static void FreeUnused()
    {
        while (_freed.TryDequeue(out var gone))
        {
            // The ids of an earlier window mean nothing now, or could name newer buffers, so they
            // are dropped without a call.
            if (gone._window != Gl.window)
                continue;
            Rlgl.UnloadVertexArray(gone._array);
            Rlgl.UnloadVertexBuffer(gone._vertices);
            Rlgl.UnloadVertexBuffer(gone._indices);
        }
    }

    public void Bind() => Rlgl.EnableVertexArray(_array);

    /// <summary>
    /// Returns the number of triangles drawn, 0 for a part that the mesh does not have. Bind must
    /// come first, since this draws from whichever vertex array is bound.
    /// </summary>
    public int Draw(int part)
    {
        if (part >= _parts.Length)
            return 0;
        Gl.DrawTriangles(_parts[part].first, _parts[part].count);
        return _parts[part].count / 3;
    }

    private static void Describe()
    {
        Attribute(0, 3, typeFloat, false, 0);
        Attribute(1, 2, typeFloat, false, 12);
        // Normalized integers reach the shader as fractions: 32767 becomes 1. The same holds for
        // the colour, where 255 becomes 1, and for the outward direction, where 127 does.
        Attribute(2, 4, typeShort, true, 20);
        Attribute(3, 4, typeUnsignedByte, true, 28);
        Attribute(4, 4, typeByte, true, 32);
    }

    private static void Attribute(uint index, int parts, int type, bool normalized, int offset)
    {
        Rlgl.SetVertexAttribute(index, parts, type, normalized, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(index);
    }

    /// <summary>
    /// The positions decide the number of vertices. Other arrays may be shorter or empty; each
    /// missing entry gets a default.
    /// </summary>
    private static Vertex[] Pack(Mesh mesh)
    {
        var positions = mesh.vertices;
        var normals = mesh.normals;
        var outward = mesh.outlineNormals;
        var uv = mesh.uv;
        var colors = mesh.colors;
        // Without separate outline normals, the outline follows the shading normals.
        if (outward.Length == 0)
            outward = normals;
        var packed = new Vertex[positions.Length];
        for (int i = 0; i < packed.Length; i++)
        {
            ref var vertex = ref packed[i];
            vertex.position = positions[i];
            vertex.uv = i < uv.Length ? uv[i] : default;
            vertex.color = i < colors.Length ? colors[i] : _asPainted;
            var normal = i < normals.Length ? normals[i] : -Vector3.UnitZ;
            // Components must lie within -1 to 1 to fit the type. The cast cuts off the fraction:
            // 0.5 gives 16383.
            vertex.normalX = (short)(normal.X * 32767);
            vertex.normalY = (short)(normal.Y * 32767);
            vertex.normalZ = (short)(normal.Z * 32767);
            normal = i < outward.Length ? outward[i] : normal;
            vertex.outwardX = (sbyte)(normal.X * 127);
            vertex.outwardY = (sbyte)(normal.Y * 127);
            vertex.outwardZ = (sbyte)(normal.Z * 127);
        }
        return packed;
    }

    /// <summary>Joins all triangles into one index buffer, and turns them counter-clockwise, which is the front for OpenGL.</summary>
    private static uint[] Join(int[][] triangles, (int first, int count)[] parts)
    {
        int total = 0;
        for (int i = 0; i < parts.Length; i++)
        {
            // Parts of 6 and 3 indices get the ranges (0, 6) and (6, 3).
            parts[i] = (total, triangles[i].Length);
            total += triangles[i].Length;
        }
        var all = new uint[total];
        int to = 0;
        foreach (var part in triangles)
            for (int i = 0; i + 2 < part.Length; i += 3)
            {
                // Swapping the last two corners reverses the winding: 0, 1, 2 becomes 0, 2, 1. The
                // indices need no offset, as all parts share one vertex buffer.
                all[to++] = (uint)part[i];
                all[to++] = (uint)part[i + 2];
                all[to++] = (uint)part[i + 1];
            }
        return all;
    }
}
