/*
 * Computes a half or quarter circle from bottom to top and lets SurfaceOfRevolution turn it into a
 * Ball or a Dome. The static Add methods take plain values, so that other parts can add these
 * shapes under their own transform and paint, as Leg, Rivet and Lamps do.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>A ball, flattened or whole: knees, mines, the crowns of trees.</summary>
public sealed class Ball : ModelPart
{
    public float radius = 0.1f;

    /// <summary>Height / width.</summary>
    public float flatness = 1;
    public int sides = 14;
    public int layers = 8;

    protected override void Build(MeshBuilder builder) => Add(builder, radius, sides, layers, flatness);

    internal static void Add(MeshBuilder builder, float radius, int sides, int layers, float flatness = 1)
    {
        // Has to come before the profile, whose size and angles depend on the final number of
        // layers.
        layers = builder.Sides(layers, 4);
        Span<Vector2> profile = stackalloc Vector2[layers + 1];
        for (int i = 0; i <= layers; i++)
        {
            var point = Contour.At((i / (float)layers - 0.5f) * MathF.PI, radius);
            // With 8 layers, i = 4 is the equator (radius, 0). The poles are set to 0 because the
            // float cosine of 90 degrees is not exactly 0.
            profile[i] = new(i == 0 || i == layers ? 0 : point.X, point.Y * flatness);
        }
        SurfaceOfRevolution.Add(builder, profile, sides);
    }
}

/// <summary>The upper half of a ball: lamps, rivets.</summary>
public sealed class Dome : ModelPart
{
    public float radius = 0.1f;
    public float height = 0.1f;
    public int sides = 20;
    public int layers = 5;

    protected override void Build(MeshBuilder builder) => Add(builder, radius, height, sides, layers);

    internal static void Add(MeshBuilder builder, float radius, float height, int sides, int layers)
    {
        layers = builder.Sides(layers);
        Span<Vector2> profile = stackalloc Vector2[layers + 1];
        for (int i = 0; i <= layers; i++)
        {
            var (sin, cos) = MathF.SinCos(i / (float)layers * MathF.PI / 2);
            // Starts at the rim (radius, 0) and ends at the tip (0, height); the underside stays
            // open.
            profile[i] = new(i == layers ? 0 : cos * radius, sin * height);
        }
        SurfaceOfRevolution.Add(builder, profile, sides);
    }
}
