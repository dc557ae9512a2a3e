using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>All flat quads of one picture, sorted into groups of one material and texture, and uploaded at once.</summary>
internal sealed unsafe class QuadBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Vertex
    {
        public Vector3 position;
        public Vector2 uv;
        public Color32 color;
    }

    /// <summary>Quads that are drawn together.</summary>
    public sealed class Group(Material material, uint texture)
    {
        public readonly Material material = material;
        public readonly uint texture = texture;
        public Vertex[] vertices = new Vertex[64];
        public int count, first;

        public Span<Vertex> AddQuad()
        {
            if (count + 4 > vertices.Length) Array.Resize(ref vertices, vertices.Length * 2);
            count += 4;
            return vertices.AsSpan(count - 4, 4);
        }
    }

    private const int typeFloat = 0x1406, typeUnsignedByte = 0x1401;

    private readonly Dictionary<(Material, uint), Group> _groups = [];
    private readonly List<Group> _used = [];
    private readonly uint _array = Rlgl.LoadVertexArray();
    private uint _vertexBuffer, _indexBuffer;
    private Vertex[] _all = new Vertex[1024];
    private int _capacity;

    public ReadOnlySpan<Group> groups => CollectionsMarshal.AsSpan(_used);

    public void Clear()
    {
        foreach (var group in _used) group.count = 0;
        _used.Clear();
    }

    public Group GroupOf(Material material, uint texture)
    {
        if (!_groups.TryGetValue((material, texture), out var group)) _groups[(material, texture)] = group = new(material, texture);
        if (group.count == 0 && !_used.Contains(group)) _used.Add(group);
        return group;
    }

    public void Upload()
    {
        int total = 0;
        foreach (var group in _used)
        {
            if (total + group.count > _all.Length) Array.Resize(ref _all, Math.Max(_all.Length * 2, total + group.count));
            group.first = total;
            group.vertices.AsSpan(0, group.count).CopyTo(_all.AsSpan(total));
            total += group.count;
        }
        if (total == 0) return;
        if (total > _capacity) Grow();
        fixed (Vertex* data = _all) Gl.Replace(_vertexBuffer, data, _capacity * sizeof(Vertex), total * sizeof(Vertex));
    }

    public int Draw(Group group)
    {
        Rlgl.ActiveTextureSlot(ShaderProgram.mainTextureUnit);
        Rlgl.EnableTexture(group.texture);
        Rlgl.EnableVertexArray(_array);
        Gl.DrawTriangles(group.first / 4 * 6, group.count / 4 * 6);
        return group.count / 2;
    }

    /// <summary>Two triangles a quad, for as many quads as the buffer can hold.</summary>
    private void Grow()
    {
        _capacity = _all.Length;
        var indices = new uint[_capacity / 4 * 6];
        ReadOnlySpan<uint> corners = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < indices.Length; i++) indices[i] = (uint)(i / 6 * 4) + corners[i % 6];
        if (_vertexBuffer != 0) { Rlgl.UnloadVertexBuffer(_vertexBuffer); Rlgl.UnloadVertexBuffer(_indexBuffer); }
        Rlgl.EnableVertexArray(_array);
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, _capacity * sizeof(Vertex), true);
        Rlgl.SetVertexAttribute(0, 3, typeFloat, false, sizeof(Vertex), 0);
        Rlgl.SetVertexAttribute(1, 2, typeFloat, false, sizeof(Vertex), 12);
        Rlgl.SetVertexAttribute(3, 4, typeUnsignedByte, true, sizeof(Vertex), 20);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.EnableVertexAttribute(3);
        fixed (uint* data = indices) _indexBuffer = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(uint), false);
        Rlgl.DisableVertexArray();
    }
}
