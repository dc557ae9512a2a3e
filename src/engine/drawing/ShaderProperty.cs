namespace Engine;

/// <summary>Integer ids for the names of shader parameters, to avoid string lookups each frame.</summary>
public static class ShaderProperty
{
    private static readonly Dictionary<string, int> _numbers = [];
    private static readonly List<string> _names = [];

    public static readonly int color = GetId("_Color");
    public static readonly int mainTexture = GetId("_MainTex");

    /// <summary>A colour blended over the model by its alpha, as when it is hit.</summary>
    public static readonly int flash = GetId("_Flash");

    /// <summary>Scale (x, y) and offset (z, w) of the main texture.</summary>
    public static readonly int mainTexturePlace = GetId("_MainTex_ST");

    /// <summary>A further transformation of the whole mesh, in world space.</summary>
    public static readonly int transformMatrix = GetId("_TransformMatrix");

    /// <summary>The material's outline, in pixels at a screen height of 720.</summary>
    internal static readonly int outlineWidth = GetId("_OutlineWidth");

    /// <summary>The renderer's alpha.</summary>
    internal static readonly int alpha = GetId("_Alpha");

    /// <summary>The depth comparison of an outline: 8 shows it through walls, 4 does not.</summary>
    public static readonly int outlineDepthTest = GetId("_OutlineZTest");

    public static int GetId(string name)
    {
        if (_numbers.TryGetValue(name, out int id))
            return id;
        _names.Add(name);
        return _numbers[name] = _names.Count - 1;
    }

    public static string GetName(int id) => _names[id];
}
