using System.Numerics;

namespace Engine.Models;

/// <summary>A walking leg: steel thigh, brass knee, painted shin, rubber foot.</summary>
public sealed class Leg : ModelPart
{
    /// <summary>Degrees from straight ahead, clockwise.</summary>
    public float angle = 45;

    /// <summary>Distance from the centre at which the leg starts.</summary>
    public float hip = 0.35f;

    /// <summary>Distance of the foot from the centre.</summary>
    public float reach = 1;

    /// <summary>Height of the knee.</summary>
    public float knee = 0.6f;

    private const float hipHeight = 0.42f;
    private const float footHeight = 0.1f;

    protected override void Build(MeshBuilder builder)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var way = new Vector3(sin, cos, 0);
        var thigh = way * hip + new Vector3(0, 0, hipHeight);
        var joint = way * (hip + (reach - hip) * 0.52f) + new Vector3(0, 0, knee);
        var foot = way * reach + new Vector3(0, 0, footHeight);
        builder.Use(Paint.Steel);
        Rod.Add(builder, thigh, joint, 0.075f, 0.075f, 8);
        builder.Use(Paint.Brass);
        builder.Push(joint);
        Ball.Add(builder, 0.115f, 10, 6);
        builder.Pop();
        builder.Use(paint, shade, glow);
        Rod.Add(builder, joint, foot, 0.125f, 0.085f, 10);
        builder.Use(Paint.Dark, 1.3f);
        builder.Push(new Vector3(foot.X, foot.Y, 0));
        SurfaceOfRevolution.Add(builder, [new(0.19f, 0), new(0.19f, 0.05f), new(0.14f, 0.12f), new(0, 0.13f)], 14);
        builder.Pop();
    }
}
