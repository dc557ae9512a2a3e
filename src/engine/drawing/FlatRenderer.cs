namespace Engine;

/// <summary>Flat shapes of light and colour that come with the window, all white.</summary>
public enum FlatShape
{
    Glow,
    Core,
    Ring,
    Star,
    Streak,
    Stain,
    Mark,
    Spark,
    Dash,
    Wave,
    Pill,
    Square,
}

/// <summary>A flat shape of light or colour that stays with its object: rings under tanks, the glow of a shot.</summary>
public class FlatRenderer : Renderer
{
    public FlatShape shape;
    public Facing facing;
    public float width = 1;

    /// <summary>0 is as long as wide. Along the object's upper side, or its way.</summary>
    public float length;
    public Color color = Color.white;

    public override Bounds bounds => new(transform.position, new(MathF.Max(width, length) * 1.5f));
}
