using System.Numerics;

namespace Engine.Models;

/// <summary>A rectangular block with rounded corners: mantlets, merlons.</summary>
public sealed class Box : ModelPart
{
    /// <summary>Width and length.</summary>
    public Vector2 size = new(1);
    public float from;
    public float to = 0.1f;
    public float bevel = 0.04f;
    public float corner = 0.06f;
    public float taper;

    protected override void Build(MeshBuilder builder)
    {
        var outline = Contour.Rectangle(size);
        builder.AddToStandIn(outline, from, to);
        Extrusion.Add(builder, Contour.Round(outline, corner, builder.Sides(3, 1)), from, to, bevel, taper);
    }
}
