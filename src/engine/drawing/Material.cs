using System.Numerics;

namespace Engine;

/// <summary>How a surface is drawn: a shader by name, and values for it.</summary>
public class Material : Asset
{
    public string shader = "toy";
    public Color color = Color.white;
    public Texture? mainTexture;
    public Vector2 textureScale = Vector2.One, textureOffset;
    /// <summary>Further values of the shader by their names.</summary>
    public Dictionary<string, float> floats = [];
    public Dictionary<string, Color> colors = [];
    /// <summary>Lower ones are drawn first: 1000 ground, 2000 solid, 2450 marks, 3000 see-through.</summary>
    public int queue = 2000;
    public bool transparent, doubleSided;
}

/// <summary>Numbers for the names of shader values, so that nobody looks up a text each frame.</summary>
public static class ShaderProperty
{
    private static readonly Dictionary<string, int> _numbers = [];
    private static readonly List<string> _names = [];

    public static int GetId(string name)
    {
        if (_numbers.TryGetValue(name, out int id)) return id;
        _names.Add(name);
        return _numbers[name] = _names.Count - 1;
    }

    public static string GetName(int id) => _names[id];
}

/// <summary>Values that one renderer, or one of its materials, has for itself.</summary>
public sealed class PropertyBlock
{
    internal readonly record struct Entry(int id, Vector4 vector, Matrix4x4? matrix, Texture? texture);

    internal readonly List<Entry> entries = [];

    public void SetColor(int id, Color value) => Set(new(id, new(value.r, value.g, value.b, value.a), null, null));
    public void SetFloat(int id, float value) => Set(new(id, new(value), null, null));
    public void SetVector(int id, Vector4 value) => Set(new(id, value, null, null));
    public void SetMatrix(int id, in Matrix4x4 value) => Set(new(id, default, value, null));
    public void SetTexture(int id, Texture value) => Set(new(id, default, null, value));
    public void Clear() => entries.Clear();

    internal void CopyFrom(PropertyBlock other)
    {
        entries.Clear();
        entries.AddRange(other.entries);
    }

    private void Set(Entry entry)
    {
        for (int i = 0; i < entries.Count; i++)
            if (entries[i].id == entry.id) { entries[i] = entry; return; }
        entries.Add(entry);
    }
}
