using System.Numerics;

namespace Engine.Models;

/// <summary>A rubber tread. It has modelled cleats in menus only; in battle the tread shader draws and moves them.</summary>
public sealed class Tread : ModelPart
{
    public float width = 0.36f;
    public float length = 1.7f;
    public float height = 0.44f;
    public int cleats = 8;

    private const float cleatShade = 1.55f;

    protected override void Build(MeshBuilder builder)
    {
        float radius = height / 2;
        builder.Use(Paint.Dark);
        // Turns the outline upright, to extrude it sideways.
        builder.Push(new Matrix4x4(0, 1, 0, 0, 0, 0, 1, 0, 1, 0, 0, 0, -width / 2, 0, 0, 1));
        Extrusion.Add(builder, Side(builder.Sides(7, 4), radius), 0, width, 0.03f, lowerBevel: 0.03f, closed: true);
        builder.Pop();
        builder.AddToStandIn(Contour.Rectangle(new(width, length)), radius * 0.5f, height);
        if (builder.forBattle)
            return;
        // Set only now, so that it applies to the cleats and not to the tread itself.
        builder.small = true;
        builder.Use(Paint.Dark, cleatShade);
        AddCleats(builder, radius);
    }

    private Vector2[] Side(int steps, float radius)
    {
        var outline = new Vector2[steps * 2 + 2];
        for (int i = 0; i <= steps; i++)
        {
            var bend = Contour.At((i / (float)steps - 0.5f) * MathF.PI, radius);
            // The front half circle runs from bottom to top and the back one from top to bottom,
            // so the outline is counter-clockwise; the straights are the gaps between them.
            outline[i] = new(length / 2 - radius + bend.X, radius + bend.Y);
            outline[steps + 1 + i] = new(-length / 2 + radius - bend.X, radius - bend.Y);
        }
        return outline;
    }

    /// <summary>Spaced evenly on the upper side and both ends; those on the floor are never seen.</summary>
    private void AddCleats(MeshBuilder builder, float radius)
    {
        float straight = length - height,
            bend = MathF.PI * radius,
            around = 2 * (straight + bend);
        // By default 20 places, 0.195 apart: 6 on top, 4 at each end and 6 on the floor, so 14 are
        // drawn.
        int count = cleats * 2 + 4;
        var outline = Contour.Rectangle(new(width * 0.86f, around / count * 0.5f));
        for (int i = 0; i < count; i++)
        {
            // Distance along the path: forwards over the top, round the front, back along the
            // floor and up the rear.
            float way = (i + 0.5f) * around / count;
            float y,
                z,
                angle;
            if (way < straight)
            {
                y = -straight / 2 + way;
                z = height;
                angle = 0;
            }
            else if (way < straight + bend)
                (y, z, angle) = Round((way - straight) / radius, straight / 2, radius);
            else if (way < 2 * straight + bend)
                continue;
            else
                (y, z, angle) = Round((way - 2 * straight - bend) / radius + MathF.PI, -straight / 2, radius);
            builder.Push(Matrix4x4.CreateRotationX(angle) * Matrix4x4.CreateTranslation(0, y, z));
            // Starts 0.02 inside the tread, so that a flat cleat leaves no gap on the round ends.
            Extrusion.Add(builder, outline, -0.02f, 0.035f, 0.015f);
            builder.Pop();
        }
    }

    /// <summary>
    /// Angle 0 is the top, a quarter turn the front and half a turn the floor. The result is
    /// negated because a positive turn about x would lean the cleat backwards.
    /// </summary>
    private static (float y, float z, float angle) Round(float angle, float middle, float radius) =>
        (middle + MathF.Sin(angle) * radius, radius + MathF.Cos(angle) * radius, -angle);
}
