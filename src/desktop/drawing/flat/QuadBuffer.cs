using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>The vertex buffer of all quads of one view, grouped by material and texture, and uploaded at once.</summary>
internal sealed unsafe class QuadBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Vertex
    {
        public Vector3 position;
        public Vector2 uv;
        public Color32 color;
    }

    /// <summary>Quads of one material and texture, drawn with one call.</summary>
    public sealed class Group
    {
        public Material material = null!;
        public uint texture;
        public Vertex[] vertices = new Vertex[few];
        public int count;
        public int first;

        public Span<Vertex> AddQuad()
        {
            if (count + 4 > vertices.Length)
                Array.Resize(ref vertices, Math.Max(vertices.Length * 2, many));
            count += 4;
            return vertices.AsSpan(count - 4, 4);
        }
    }

    /// <summary>Vertices of a group at first: most have only some quads.</summary>
    private const int few = 64;

    /// <summary>Vertices of a larger group, such as the floor marks. It is enough for a crowd, so that no fight has to grow it.</summary>
    private const int many = 8192;
    private const int typeFloat = 0x1406;
    private const int typeUnsignedByte = 0x1401;

    private readonly List<Group> _groups = []; // reused for other materials in each view
    private readonly uint _array = Rlgl.LoadVertexArray();
    private uint _vertexBuffer;
    private uint _indexBuffer;
    private Vertex[] _all = new Vertex[many * 2];
    private int _capacity;
    private int _usedGroups;

    public ReadOnlySpan<Group> groups => CollectionsMarshal.AsSpan(_groups)[.._usedGroups];

    public void Clear() => _usedGroups = 0;

    public Group GroupOf(Material material, uint texture)
    {
        foreach (var used in groups)
            if (ReferenceEquals(used.material, material) && used.texture == texture)
                return used;
        if (_usedGroups == _groups.Count)
            _groups.Add(new());
        var group = _groups[_usedGroups++];
        group.material = material;
        group.texture = texture;
        group.count = 0;
        return group;
    }

    public void Upload()
    {
        int total = 0;
        foreach (var group in groups)
        {
            if (total + group.count > _all.Length)
                Array.Resize(ref _all, Math.Max(_all.Length * 2, total + group.count));
            group.first = total;
            group.vertices.AsSpan(0, group.count).CopyTo(_all.AsSpan(total));
            total += group.count;
        }
        if (total == 0)
            return;
        if (total > _capacity)
            Grow();
        fixed (Vertex* data = _all)
            Gl.Replace(_vertexBuffer, data, _capacity * sizeof(Vertex), total * sizeof(Vertex));
    }

    public int Draw(Group group)
    {
        Rlgl.ActiveTextureSlot(ShaderProgram.mainTextureUnit);
        Rlgl.EnableTexture(group.texture);
        Rlgl.EnableVertexArray(_array);
        Gl.DrawTriangles(group.first / 4 * 6, group.count / 4 * 6);
        return group.count / 2;
    }

    /// <summary>Enlarges the buffers. The index buffer has two triangles for each quad.</summary>
    private void Grow()
    {
        _capacity = _all.Length;
        var indices = new uint[_capacity / 4 * 6];
        ReadOnlySpan<uint> corners = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < indices.Length; i++)
            indices[i] = (uint)(i / 6 * 4) + corners[i % 6];
        if (_vertexBuffer != 0)
        {
            Rlgl.UnloadVertexBuffer(_vertexBuffer);
            Rlgl.UnloadVertexBuffer(_indexBuffer);
        }
        Rlgl.EnableVertexArray(_array);
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, _capacity * sizeof(Vertex), true);
        Rlgl.SetVertexAttribute(0, 3, typeFloat, false, sizeof(Vertex), 0);
        Rlgl.SetVertexAttribute(1, 2, typeFloat, false, sizeof(Vertex), 12);
        Rlgl.SetVertexAttribute(3, 4, typeUnsignedByte, true, sizeof(Vertex), 20);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.EnableVertexAttribute(3);
        fixed (uint* data = indices)
            _indexBuffer = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(uint), false);
        Rlgl.DisableVertexArray();
    }
}
