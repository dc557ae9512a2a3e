using System.Numerics;

namespace Engine.Models;

/// <summary>An outline drawn upwards, with a soft bevel: hulls, turrets, fenders, stripes.</summary>
public sealed class Slab : ModelPart
{
    // The outline: the first of these that is given.
    /// <summary>The right half from back to front; the left half mirrors it.</summary>
    public Vector2[] half = [];

    /// <summary>All corners, counter-clockwise.</summary>
    public Vector2[] corners = [];

    /// <summary>A rectangle's width and length.</summary>
    public Vector2 size;

    /// <summary>A cogwheel or a star, by the number of teeth, or a polygon by the number of sides.</summary>
    public int teeth;
    public int points;
    public int sides;

    /// <summary>Of wheel, star and polygon; depth is that of the teeth, angle that of the star's first inner corner.</summary>
    public float radius = 1;
    public float depth = 0.1f;
    public float angle;

    /// <summary>Radius of its corners.</summary>
    public float round;
    public float from;
    public float to = 0.1f;
    public float bevel = 0.05f;
    public float lowerBevel;

    /// <summary>How far the top is drawn in.</summary>
    public float taper;

    /// <summary>Every edge shows, as on cogs and blocks.</summary>
    public bool edged;

    /// <summary>Closed below as well.</summary>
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
