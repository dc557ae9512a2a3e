/*
 * Builds a lathed hatch, extruded vents, a domed rivet and a wind-up key. The constructors only
 * set defaults for paint and shade, which an object initialiser can still replace. Hatch, Vents
 * and Rivet set builder.small during Build; ModelPart.AddAt restores the earlier value afterwards,
 * so the parts that follow are not affected.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>A round lid on a turret.</summary>
public sealed class Hatch : ModelPart
{
    public float radius = 0.15f;

    public Hatch() => paint = Paint.Trim;

    protected override void Build(MeshBuilder builder)
    {
        builder.small = true;
        // The inset of 0.03 must stay outside the rim at 0.6 of the radius, so the radius has to
        // exceed 0.075. The last two points sink the middle by 0.015.
        SurfaceOfRevolution.Add(
            builder,
            [
                new(radius, 0),
                new(radius, 0.035f),
                new(radius - 0.03f, 0.06f),
                new(radius * 0.6f, 0.065f),
                new(radius * 0.55f, 0.05f),
                new(0, 0.05f),
            ],
            16
        );
    }
}

/// <summary>Air vents: a row of slots.</summary>
public sealed class Vents : ModelPart
{
    public int count = 3;
    public float width = 0.42f;
    public float gap = 0.085f;

    public Vents()
    {
        paint = Paint.Dark;
        shade = 1.1f;
    }

    protected override void Build(MeshBuilder builder)
    {
        builder.small = true;
        var slot = Contour.Round(Contour.Rectangle(new(width, 0.045f)), 0.02f, 1);
        for (int i = 0; i < count; i++)
        {
            // The first slot lies at the part's origin and the others behind it: by default at 0,
            // -0.085 and -0.17, with 0.04 free between them.
            builder.Push(new Vector3(0, -i * gap, 0));
            Extrusion.Add(builder, slot, -0.02f, 0.018f, 0.01f);
            builder.Pop();
        }
    }
}

/// <summary>The round head of a nail.</summary>
public sealed class Rivet : ModelPart
{
    public float radius = 0.035f;

    public Rivet() => paint = Paint.Brass;

    protected override void Build(MeshBuilder builder)
    {
        builder.small = true;
        Dome.Add(builder, radius, radius * 0.7f, 7, 3);
    }
}

/// <summary>The key that winds the toy up: two rings on a shaft that points backwards.</summary>
public sealed class WindUpKey : ModelPart
{
    public WindUpKey() => paint = Paint.Brass;

    protected override void Build(MeshBuilder builder)
    {
        // Turns z to -y, so the shaft runs from 0 back to -0.2, where the plate begins.
        builder.Push(Matrix4x4.CreateRotationX(float.DegreesToRadians(90)));
        SurfaceOfRevolution.Add(builder, [new(0.045f, 0), new(0.045f, 0.2f)], 8);
        SurfaceOfRevolution.Add(builder, [new(0.045f, 0.13f), new(0.075f, 0.15f), new(0.075f, 0.2f), new(0.045f, 0.22f)], 8);
        builder.Pop();
        builder.Push(new Vector3(0, -0.3f, 0));
        builder.AddToStandIn(Contour.Rectangle(new(0.14f, 0.2f)), -0.045f, 0.045f);
        Extrusion.Add(
            builder,
            Contour.Round(Contour.Rectangle(new(0.14f, 0.2f)), 0.05f, builder.Sides(4, 1)),
            -0.045f,
            0.045f,
            0.02f,
            lowerBevel: 0.02f
        );
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // With an outer radius of 0.177, each ring reaches to 0.023 from the middle and
            // overlaps the plate; its hole starts at 0.127, clear of the plate's edge at 0.07.
            builder.Push(new Vector3(side * 0.2f, -0.02f, 0));
            Torus.Add(builder, 0.125f, 0.052f, 16, 6);
            builder.Pop();
        }
        builder.Pop();
    }
}
