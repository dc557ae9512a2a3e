using System.Numerics;

namespace Engine;

/// <summary>The blend mode: how pixels combine with what is already drawn.</summary>
public enum Blend
{
    /// <summary>Opaque.</summary>
    Solid,

    /// <summary>Alpha blending.</summary>
    Cover,

    /// <summary>Additive.</summary>
    Light,

    /// <summary>Writes depth only, to hide what is drawn behind it later: the opening of a pit, which the floor must not cover.</summary>
    Lid,
}

/// <summary>How a surface is drawn: a shader and its parameters.</summary>
public class Material : Asset
{
    /// <summary>The name of the shader's files in content/shaders.</summary>
    public string shader = "toy";

    /// <summary>The shader's "_Color". On models it is the colour of the outline.</summary>
    public Color color = Color.white;

    /// <summary>The colours of a model's eight paint slots, in the order of <see cref="Paint"/>.</summary>
    public Color[] paints = [];
    public Texture? mainTexture;
    public Vector2 textureScale = Vector2.One;
    public Vector2 textureOffset;

    /// <summary>Further shader parameters by name.</summary>
    public Dictionary<string, float> floats = [];
    public Dictionary<string, Color> colors = [];

    /// <summary>Render queue, lowest first: 900 pits, 1000 floor, 2000 opaque, 2400 floor marks, 2500 tanks, 3000 transparent.</summary>
    public int queue = 2000;
    public Blend blend;
    public bool doubleSided;

    /// <summary>Width of a model's outline, in pixels at a screen height of 720; 0 draws none.</summary>
    public float outline;

    /// <summary>In the order of creation, which is that of the paths in all content.</summary>
    internal readonly int number = Interlocked.Increment(ref _created);

    private static int _created;

    public Color GetColor(int id) => id == ShaderProperty.color ? color : colors.GetValueOrDefault(ShaderProperty.GetName(id), Color.white);

    public float GetFloat(int id) => floats.GetValueOrDefault(ShaderProperty.GetName(id));

    public void SetColor(int id, Color value)
    {
        if (id == ShaderProperty.color)
            color = value;
        else
            colors[ShaderProperty.GetName(id)] = value;
    }

    public void SetFloat(int id, float value) => floats[ShaderProperty.GetName(id)] = value;
}

/// <summary>The paint slots of models: which entry of a material's paints colours a part.</summary>
public enum Paint
{
    Body,
    Trim,
    Dark,
    Brass,
    Accent,
    Steel,
    Glow,
    Team,
}
