using System.Numerics;

namespace Engine;

/// <summary>Shader parameters of one renderer, or of one of its materials, that override the shared material's.</summary>
public sealed class PropertyBlock
{
    internal readonly record struct Entry(int id, Vector4 vector, Matrix4x4 matrix, Texture? texture);

    internal readonly List<Entry> entries = [];

    public void SetColor(int id, Color value) => Set(new(id, new(value.r, value.g, value.b, value.a), default, null));

    public void SetFloat(int id, float value) => Set(new(id, new(value), default, null));

    public void SetVector(int id, Vector4 value) => Set(new(id, value, default, null));

    public void SetMatrix(int id, in Matrix4x4 value) => Set(new(id, default, value, null));

    public void SetTexture(int id, Texture? value) => Set(new(id, default, default, value));

    public Vector4 GetVector(int id) => Find(id) is >= 0 and var at ? entries[at].vector : default;

    public Matrix4x4 GetMatrix(int id) => Find(id) is >= 0 and var at ? entries[at].matrix : Matrix4x4.Identity;

    public Texture? GetTexture(int id) => Find(id) is >= 0 and var at ? entries[at].texture : null;

    public void Clear() => entries.Clear();

    internal void CopyFrom(PropertyBlock? other)
    {
        entries.Clear();
        if (other is not null)
            entries.AddRange(other.entries);
    }

    internal int Find(int id)
    {
        for (int i = 0; i < entries.Count; i++)
            if (entries[i].id == id)
                return i;
        return -1;
    }

    private void Set(Entry entry)
    {
        int at = Find(entry.id);
        if (at >= 0)
            entries[at] = entry;
        else
            entries.Add(entry);
    }
}
