/*
 * Builds one lamp, a lathed housing with a glowing dome in its opening. The constructor turns
 * mirror on, so ModelPart adds the second lamp at the opposite x; the two only come apart if at.X
 * is off centre.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>Two lamps in front: the toy's eyes, and the quickest sign of where the hull faces.</summary>
public sealed class Lamps : ModelPart
{
    public float radius = 0.085f;

    private const float tilt = -52;
    private const float squint = -6;

    public Lamps() => mirror = true;

    protected override void Build(MeshBuilder builder)
    {
        builder.small = true;
        // Tilts first, then turns about z: the lamp's axis points forwards, 38 degrees above level
        // and 6 degrees to the right.
        builder.Push(Matrix4x4.CreateRotationX(float.DegreesToRadians(tilt)) * Matrix4x4.CreateRotationZ(float.DegreesToRadians(squint)));
        builder.Use(Paint.Dark, 1.2f);
        SurfaceOfRevolution.Add(
            builder,
            [
                new(radius * 1.1f, -0.14f),
                new(radius * 1.42f, -0.01f),
                new(radius * 1.42f, 0.03f),
                new(radius * 1.16f, 0.055f),
                new(radius, 0.035f),
            ],
            14
        );
        builder.Use(Paint.Glow, ownLight: 0.85f);
        builder.Push(new Vector3(0, 0, 0.03f));
        // Wider than the housing's inner edge, which is at radius, so that no gap shows around it.
        Dome.Add(builder, radius * 1.05f, radius * 0.5f, 14, 4);
        builder.Pop();
        builder.Pop();
    }
}
