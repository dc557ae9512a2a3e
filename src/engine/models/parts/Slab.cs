using System.Numerics;

namespace Engine.Models;

/// <summary>An extruded outline with a soft bevel: hulls, turrets, fenders, stripes.</summary>
public sealed class Slab : ModelPart
{
    // The outline; the first of these fields that is set wins.
    /// <summary>The right half from back to front; the left half mirrors it.</summary>
    public Vector2[] half = [];

    /// <summary>All corners, counter-clockwise.</summary>
    public Vector2[] corners = [];

    /// <summary>A rectangle's width and length.</summary>
    public Vector2 size;

    /// <summary>The number of teeth of a gear.</summary>
    public int teeth;

    /// <summary>The number of points of a star.</summary>
    public int points;

    /// <summary>The number of sides of a regular polygon.</summary>
    public int sides;

    /// <summary>Radius of a gear, star or polygon.</summary>
    public float radius = 1;

    /// <summary>Depth of the teeth or points.</summary>
    public float depth = 0.1f;

    /// <summary>Angle of a star's first inner corner, in degrees.</summary>
    public float angle;

    /// <summary>Corner radius.</summary>
    public float round;

    /// <summary>Height of the bottom.</summary>
    public float from;

    /// <summary>Height of the top.</summary>
    public float to = 0.1f;
    public float bevel = 0.05f;
    public float lowerBevel;

    /// <summary>How far the top is inset.</summary>
    public float taper;

    /// <summary>Hard edges between all sides, as on gears and blocks.</summary>
    public bool edged;

    /// <summary>Also has a bottom face.</summary>
    public bool closed;

    private const int stepsOfRound = 4;

    protected override void Build(MeshBuilder builder)
    {
        var outline = Outline();
        builder.AddToStandIn(round > 0 ? Contour.Round(outline, round, 1) : outline, from, to);
        if (round > 0)
            outline = Contour.Round(outline, round, builder.Sides(stepsOfRound, 1));
        Extrusion.Add(builder, outline, from, to, bevel, taper, lowerBevel, edged, closed);
    }

    private Vector2[] Outline() =>
        half.Length > 0 ? Contour.Mirror(half)
        : corners.Length > 0 ? corners
        : size != default ? Contour.Rectangle(size)
        : teeth > 0 ? Contour.Gear(teeth, radius, depth)
        : points > 0 ? Contour.Star(points, radius - depth, radius, angle)
        : Contour.Polygon(Math.Max(3, sides), radius);
}
