using System.Numerics;

namespace Engine.Models;

/// <summary>A tyre with three grooves and a domed hub, which faces to the right; a mirrored one faces to the left.</summary>
public sealed class Wheel : ModelPart
{
    public float radius = 0.27f;
    public float width = 0.26f;

    public Wheel() => paint = Paint.Brass;

    protected override void Build(Shape shape)
    {
        float half = width / 2,
            bend = width * 0.22f;
        shape.Push(Matrix4x4.CreateRotationY(90 * toRadians));
        shape.Use(Paint.Dark, 1.15f);
        Turning.Add(
            shape,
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
        shape.Use(paint, shade, glow);
        Turning.Add(
            shape,
            [new(radius * 0.62f, half - 0.02f), new(radius * 0.6f, half + 0.03f), new(radius * 0.25f, half + 0.07f), new(0, half + 0.07f)],
            12
        );
        shape.Pop();
    }
}
