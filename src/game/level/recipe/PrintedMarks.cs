using System.Numerics;

namespace Game;

/// <summary>Which colour of the material below a mark uses. The values are stored in the light map.</summary>
public enum Ink
{
    None = 0,
    Coat = 128,
    Print = 255,
}

/// <summary>A mark printed on the ground, over earlier ones. It is baked into the light map.</summary>
public abstract class PrintedMark : Component
{
    /// <summary>Centre in world units.</summary>
    public Vector2 at;

    /// <summary>Rotation in degrees, counter-clockwise.</summary>
    public float turn;

    /// <summary>Number of repetitions.</summary>
    public int copies = 1;

    /// <summary>Offset of each repetition, in world units.</summary>
    public Vector2 apart;
    public Ink ink = Ink.Print;
}

/// <summary>A shape that marks can print.</summary>
public sealed class Stencil : Asset
{
    /// <summary>An SVG path from -1 to 1, but with y up.</summary>
    public string outline = "";
}

public sealed class PrintedStencil : PrintedMark
{
    public Stencil stencil = null!;

    /// <summary>Width in units.</summary>
    public float size = 1.5f;

    /// <summary>At 0 the shape is filled.</summary>
    public float lineWidth;
}

public sealed class PrintedWord : PrintedMark
{
    public string text = "";

    /// <summary>Height of a capital letter in units.</summary>
    public float size = 1.8f;
}

/// <summary>A circle. With ticks, it marks a control point.</summary>
public sealed class PrintedRing : PrintedMark
{
    public float radius = 1;
    public float lineWidth = 0.14f;
    public int ticks;
}

/// <summary>A line through points relative to its centre.</summary>
public sealed class PrintedLine : PrintedMark
{
    public Vector2[] points = [];
    public float lineWidth = 0.14f;
    public bool dashed;
    public bool closed;
    public float dashLength = 0.6f;
    public float gapLength = 0.45f;
}

/// <summary>The face of a domino, with a centre line and pips.</summary>
public sealed class PrintedDomino : PrintedMark
{
    /// <summary>Pips from 0 to 6.</summary>
    public int left;
    public int right;
    public float length = 6;
    public float width = 2;
}

/// <summary>A row of arrow heads, which point up unless turned.</summary>
public sealed class PrintedArrows : PrintedMark
{
    public int count = 3;
}

/// <summary>The scale of a ruler, with a number at every long tick.</summary>
public sealed class PrintedScale : PrintedMark
{
    public float length = 10;

    /// <summary>Difference between two numbers.</summary>
    public float step = 1;
    public int firstNumber = 1;

    /// <summary>Height of the numbers.</summary>
    public float size = 0.5f;
}
