using System.Numerics;

namespace Engine.Models;

/// <summary>A profile turned round the upright axis: rings, domes, hatches, trees.</summary>
public sealed class Lathe : ModelPart
{
    /// <summary>Points of radius and height, from bottom to top.</summary>
    public Vector2[] profile = [];
    public int sides = 20;

    /// <summary>Number of wedges in alternating paints, as on a canopy; 0 for none.</summary>
    public int stripes;
    public Paint stripePaint;

    protected override void Build(MeshBuilder builder)
    {
        if (stripes == 0)
        {
            SurfaceOfRevolution.Add(builder, profile, sides);
            return;
        }
        SurfaceOfRevolution.AddToStandIn(builder, profile);
        for (int i = 0; i < stripes; i++)
        {
            builder.Use(i % 2 == 0 ? paint : stripePaint, shade, glow);
            SurfaceOfRevolution.AddWedge(builder, profile, i * MathF.Tau / stripes, (i + 1) * MathF.Tau / stripes);
        }
    }
}
