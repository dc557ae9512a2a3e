using System.Numerics;

namespace Engine;

/// <summary>How a picture is laid over what is there already.</summary>
public enum Blend
{
    /// <summary>Hides what is behind it.</summary>
    Solid,

    /// <summary>Covers by its alpha.</summary>
    Cover,

    /// <summary>Adds light.</summary>
    Light,

    /// <summary>Invisible, yet hides what is drawn behind it later: the lid of a pit that the floor must not cross.</summary>
    Lid,
}

/// <summary>How a surface is drawn: a shader by name, and values for it.</summary>
public class Material : Asset
{
    /// <summary>The files of this name in content/shaders.</summary>
    public string shader = "toy";

    /// <summary>The shader's "_Color". On models it is the colour of the outline.</summary>
    public Color color = Color.white;

    /// <summary>The colours of a model's eight paint slots, in the order of <see cref="Paint"/>.</summary>
    public Color[] paints = [];
    public Texture? mainTexture;
    public Vector2 textureScale = Vector2.One;
    public Vector2 textureOffset;

    /// <summary>Further values of the shader by their names.</summary>
    public Dictionary<string, float> floats = [];
    public Dictionary<string, Color> colors = [];

    /// <summary>Lower ones are drawn first: 900 pits, 1000 floor, 2000 solid things, 2400 marks on the floor, 2500 tanks, 3000 light and see-through.</summary>
    public int queue = 2000;
    public Blend blend;
    public bool doubleSided;

    /// <summary>Width of the line round a model in pixels of a picture 720 high; 0 draws none.</summary>
    public float outline;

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
