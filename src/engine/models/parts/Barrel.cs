/*
 * Lathes a barrel in three pieces along z (tube, muzzle collar and bore) under one rotation that
 * lays them forwards. Each piece starts at the radius and height where the one before it ends, so
 * a change to collar, wide or bore must keep these joints closed.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>A gun barrel that points forwards. The first fifth is 25 % thicker.</summary>
public sealed class Barrel : ModelPart
{
    public float radius = 0.1f;
    public float length = 0.7f;

    /// <summary>Thickness of the muzzle's collar, as a multiple of the radius.</summary>
    public float muzzle = 1.35f;
    public float muzzleLength = 0.16f;
    public Paint muzzlePaint = Paint.Steel;

    protected override void Build(MeshBuilder builder)
    {
        builder.Push(Matrix4x4.CreateRotationX(float.DegreesToRadians(-90))); // from upwards to forwards
        // By default the collar starts at 0.7 - 0.16 = 0.54 and the bore's radius is 0.072.
        float collar = length - muzzleLength,
            wide = radius * muzzle,
            bore = radius * 0.72f;
        SurfaceOfRevolution.Add(
            builder,
            [new(radius * 1.25f, 0), new(radius * 1.25f, length * 0.22f), new(radius, length * 0.26f), new(radius, collar)],
            12
        );
        builder.Use(muzzlePaint);
        SurfaceOfRevolution.Add(
            builder,
            [
                new(radius, collar),
                new(wide - 0.02f, collar),
                new(wide, collar + 0.02f),
                new(wide, length - 0.02f),
                new(wide - 0.02f, length),
                new(bore, length),
            ],
            12
        );
        builder.Use(Paint.Dark);
        // Runs down and then inwards, so the faces look into the bore, and a floor closes it at a
        // depth of 0.06.
        SurfaceOfRevolution.Add(builder, [new(bore, length), new(bore, length - 0.06f), new(0, length - 0.06f)], 12);
        builder.Pop();
    }
}
