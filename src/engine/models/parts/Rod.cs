/*
 * Builds bars and rings of wire. Rod.Add lathes a tapered profile along z and places it between
 * two points with a matrix; Spring chains such rods along a helix, and Torus computes its own grid
 * of corners. The static Add methods let other parts reuse a shape under the current transform and
 * paint.
 */
using System.Numerics;

namespace Engine.Models;

/// <summary>A bar between two points with rounded ends: axles, legs, pipes.</summary>
public sealed class Rod : ModelPart
{
    public Vector3 from;
    public Vector3 to = Vector3.UnitY;
    public float fromRadius = 0.05f;
    public float toRadius = 0.05f;
    public int sides = 10;

    protected override void Build(MeshBuilder builder) => Add(builder, from, to, fromRadius, toRadius, sides);

    internal static void Add(MeshBuilder builder, Vector3 from, Vector3 to, float fromRadius, float toRadius, int sides)
    {
        float length = Vector3.Distance(from, to);
        // The two points must differ, since the direction is divided by their distance.
        var z = (to - from) / length;
        // Needs an axis that is not nearly parallel to the rod, or the cross product would shrink
        // towards zero. An upright rod has z.Z = 1 and takes UnitX.
        var x = Vector3.Normalize(Vector3.Cross(MathF.Abs(z.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ, z));
        // This order gives a right-handed frame; a left-handed one would mirror the rod and turn
        // its faces inside out.
        var y = Vector3.Cross(z, x);
        builder.Push(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, from.X, from.Y, from.Z, 1));
        // The ends bulge by 0.6 of their radius beyond both points, so rods that share a point
        // overlap.
        SurfaceOfRevolution.Add(
            builder,
            [
                new(0, -fromRadius * 0.6f),
                new(fromRadius * 0.8f, -fromRadius * 0.35f),
                new(fromRadius, 0),
                new(toRadius, length),
                new(toRadius * 0.8f, length + toRadius * 0.35f),
                new(0, length + toRadius * 0.6f),
            ],
            sides
        );
        builder.Pop();
    }
}

/// <summary>A wire wound into a spring, upwards.</summary>
public sealed class Spring : ModelPart
{
    public float radius = 0.1f;
    public float wire = 0.024f;
    public float height = 0.484f;
    public float windings = 3;
    public int steps = 22;

    protected override void Build(MeshBuilder builder)
    {
        var last = At(0);
        for (int i = 1; i <= steps; i++)
        {
            var next = At(i);
            Rod.Add(builder, last, next, wire, wire, sides: 5);
            last = next;
        }
    }

    /// <summary>
    /// By default each step turns by 49 degrees and rises by 0.022.
    /// </summary>
    private Vector3 At(int step) => new(Contour.At(step * windings * MathF.Tau / steps, radius), height * step / steps);
}

/// <summary>A ring like that of a key, lying flat.</summary>
public sealed class Torus : ModelPart
{
    public float radius = 0.125f;
    public float wire = 0.05f;
    public int sides = 16;
    public int wireSides = 6;

    protected override void Build(MeshBuilder builder) => Add(builder, radius, wire, sides, wireSides);

    internal static void Add(MeshBuilder builder, float radius, float wire, int sides, int wireSides)
    {
        builder.AddRingToStandIn(radius - wire, radius + wire);
        sides = builder.Sides(sides);
        wireSides = builder.Sides(wireSides, 4);
        int first = builder.corners.Count;
        for (int i = 0; i <= sides; i++)
        for (int j = 0; j <= wireSides; j++)
        {
            var way = Contour.At(i * MathF.Tau / sides, 1);
            var bend = Contour.At(j * MathF.Tau / wireSides, 1);
            var normal = new Vector3(way * bend.X, bend.Y);
            builder.Add(new Vector3(way * radius, 0) + normal * wire, normal);
        }
        for (int i = 0; i < sides; i++)
        for (int j = 0; j < wireSides; j++)
        {
            // A ring has wireSides + 1 corners: with 6, i = 1 and j = 2 give first + 9, and the
            // same place in the next ring is first + 16.
            int corner = first + i * (wireSides + 1) + j;
            builder.AddQuad(corner, corner + wireSides + 1, corner + wireSides + 2, corner + 1);
        }
    }
}
