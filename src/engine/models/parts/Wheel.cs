/*
 * Lathes a tyre and a hub along z under a rotation that turns z to the right. The tyre has a fixed
 * dark paint; the hub takes the part's own, which must be set again because the tyre replaced it.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>A tyre with three grooves and a domed hub, which faces to the right; a mirrored one faces to the left.</summary>
public sealed class Wheel : ModelPart
{
    public float radius = 0.27f;
    public float width = 0.26f;

    public Wheel() => paint = Paint.Brass;

    protected override void Build(MeshBuilder builder)
    {
        float half = width / 2,
            bend = width * 0.22f;
        builder.Push(Matrix4x4.CreateRotationY(float.DegreesToRadians(90)));
        builder.Use(Paint.Dark, 1.15f);
        // The groove is 0.06 of the radius deep, 0.016 by default. The back stays open within 0.55
        // of the radius.
        SurfaceOfRevolution.Add(
            builder,
            [
                new(radius * 0.55f, -half),
                new(radius - bend, -half),
                new(radius, -half + bend),
                new(radius, -width * 0.09f),
                new(radius * 0.94f, -width * 0.05f),
                new(radius * 0.94f, width * 0.05f),
                new(radius, width * 0.09f),
                new(radius, half - bend),
                new(radius - bend, half),
                new(radius * 0.6f, half),
            ],
            16
        );
        builder.Use(paint, shade, glow);
        // Starts 0.02 inside the tyre and slightly wider than its opening of 0.6, so no gap shows
        // between them.
        SurfaceOfRevolution.Add(
            builder,
            [new(radius * 0.62f, half - 0.02f), new(radius * 0.6f, half + 0.03f), new(radius * 0.25f, half + 0.07f), new(0, half + 0.07f)],
            12
        );
        builder.Pop();
    }
}
