namespace Engine;

/// <summary>Built-in flat shapes, drawn by the window in white and tinted.</summary>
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

/// <summary>Draws a flat shape at its object: rings under tanks, the glow of a projectile.</summary>
public class FlatRenderer : Renderer
{
    public FlatShape shape;
    public Facing facing;
    public float width = 1;

    /// <summary>Length along the object's y axis or its direction; 0 is the width.</summary>
    public float length;
    public Color color = Color.white;

    public override Bounds bounds => new(transform.position, new(MathF.Max(width, length) * 1.5f));
}
