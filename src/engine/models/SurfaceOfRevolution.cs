using System.Numerics;

namespace Engine.Models;

/// <summary>Rotates a profile of radius and height about the vertical axis. Bends above 40 degrees are shaded as hard edges.</summary>
internal static class SurfaceOfRevolution
{
    /// <summary>
    /// Cosine of about 40 degrees: a bend of 30 gives 0.87 and is smoothed, one of 45 gives 0.71
    /// and stays hard.
    /// </summary>
    private const float sameFace = 0.76f;
    private const float point = 1e-4f;
    private const int stepsOfWedge = 3;

    public static void Add(MeshBuilder builder, ReadOnlySpan<Vector2> profile, int sides)
    {
        AddToStandIn(builder, profile);
        sides = builder.Sides(sides);
        for (int i = 0; i + 1 < profile.Length; i++)
        {
            var lower = profile[i];
            var upper = profile[i + 1];
            var face = Face(profile, i);
            var lowerNormal = i > 0 ? Bend(Face(profile, i - 1), face) : face;
            var upperNormal = i + 2 < profile.Length ? Bend(Face(profile, i + 1), face) : face;
            int first = builder.corners.Count;
            // One column more than there are sides: the last repeats the first, so the indices
            // need no wrap-around.
            for (int s = 0; s <= sides; s++)
            {
                var way = Contour.At(s * MathF.Tau / sides, 1);
                builder.Add(new(way * lower.X, lower.Y), new(way * lowerNormal.X, lowerNormal.Y));
                builder.Add(new(way * upper.X, upper.Y), new(way * upperNormal.X, upperNormal.Y));
            }
            for (int s = 0; s < sides; s++)
            {
                int corner = first + s * 2;
                // On the axis, the two corners of that end coincide and this triangle would have
                // no area, so a tip gets one triangle per side.
                if (lower.X > point)
                    builder.AddTriangle(corner, corner + 2, corner + 1);
                if (upper.X > point)
                    builder.AddTriangle(corner + 2, corner + 3, corner + 1);
            }
        }
    }

    public static void AddWedge(MeshBuilder builder, ReadOnlySpan<Vector2> profile, float fromAngle, float toAngle)
    {
        for (int s = 0; s < stepsOfWedge; s++)
        {
            var start = Contour.At(Between(s), 1);
            var end = Contour.At(Between(s + 1), 1);
            for (int i = 0; i + 1 < profile.Length; i++)
            {
                var lower = profile[i];
                var upper = profile[i + 1];
                var face = Face(profile, i);
                var startNormal = new Vector3(start * face.X, face.Y);
                var endNormal = new Vector3(end * face.X, face.Y);
                builder.AddQuad(
                    builder.Add(new(start * lower.X, lower.Y), startNormal),
                    builder.Add(new(end * lower.X, lower.Y), endNormal),
                    builder.Add(new(end * upper.X, upper.Y), endNormal),
                    builder.Add(new(start * upper.X, upper.Y), startNormal)
                );
            }
        }
        float Between(int step) => fromAngle + (toAngle - fromAngle) * step / stepsOfWedge;
    }

    /// <summary>Adds the outer wall to the stand-in, unless it is small. The lid is at the bottom, to keep shadows out of bowls.</summary>
    public static void AddToStandIn(MeshBuilder builder, ReadOnlySpan<Vector2> profile)
    {
        float radius = 0,
            hole = float.MaxValue,
            from = float.MaxValue,
            to = float.MinValue;
        foreach (var corner in profile)
        {
            radius = MathF.Max(radius, corner.X);
            hole = MathF.Min(hole, corner.X);
            from = MathF.Min(from, corner.Y);
            to = MathF.Max(to, corner.Y);
        }
        // An empty profile also ends here, as its height comes out as minus infinity.
        if (radius <= 0.09f && to - from <= 0.25f)
            return;
        // A radius of 0.5 gives 8 sides; below 0.375 there are 5, from 0.75 on 12.
        var outline = Contour.Polygon(Math.Clamp((int)(radius * 16), 5, 12), radius);
        builder.AddToStandIn(outline, from - 0.06f, to, isOpen: hole > point);
    }

    private static Vector2 Face(ReadOnlySpan<Vector2> profile, int index) => Contour.Outwards(profile[index], profile[index + 1]);

    /// <summary>
    /// The sum is the same from both sides of a bend, so the two segments agree on the normal at a
    /// smooth joint.
    /// </summary>
    private static Vector2 Bend(Vector2 neighbour, Vector2 face) =>
        Vector2.Dot(neighbour, face) > sameFace ? Contour.Direction(neighbour + face) : face;
}
