using System.Numerics;

namespace Desktop;

/// <summary>
/// Converts the units of a graphic to window pixels. Unrotated graphics at their normal scale snap to whole pixels, so that their
/// edges are sharp. Rotated or scaled ones move smoothly instead.
/// </summary>
internal readonly struct PixelTransform
{
    private const float leastShrunk = 0.6f;
    private const float mostSwollen = 1.2f;

    private readonly Vector2 _origin;
    private readonly Vector2 _across;
    private readonly Vector2 _along;
    private readonly IMeshModifier? _modifier;

    public readonly bool isUpright;

    /// <summary>Pixels a unit for rasterising. It changes in steps, so that an animated scale does not rasterise every frame.</summary>
    public readonly float scale;

    /// <param name="finest">The upper limit of <see cref="scale"/>.</param>
    /// <param name="modifier">Bends the graphic in its own units.</param>
    public PixelTransform(in Matrix4x4 place, float pixelsPerUnit, float finest = float.PositiveInfinity, IMeshModifier? modifier = null)
    {
        _modifier = modifier;
        _origin = new Vector2(place.M41, place.M42) * pixelsPerUnit;
        _across = new Vector2(place.M11, place.M12) * pixelsPerUnit;
        _along = new Vector2(place.M21, place.M22) * pixelsPerUnit;
        float size = MathF.Sqrt(MathF.Max(_across.LengthSquared(), _along.LengthSquared())) / pixelsPerUnit;
        isUpright = modifier is null && IsNear(_across, new(pixelsPerUnit, 0)) && IsNear(_along, new(0, pixelsPerUnit));
        scale =
            pixelsPerUnit
            * (size is > leastShrunk and < mostSwollen ? 1 : MathF.Pow(2, MathF.Ceiling(MathF.Log2(Math.Clamp(size, 0.1f, 8)) * 2) / 2));
        if (scale > finest)
        {
            scale = finest;
            isUpright = false;
        }
    }

    /// <summary>A rectangle in rasterised pixels, snapped to whole ones when upright.</summary>
    public Rect ToGrid(Rect rect)
    {
        if (!isUpright)
            return new(rect.x * scale, rect.y * scale, rect.width * scale, rect.height * scale);
        float left = Round(_origin.X + rect.x * scale),
            bottom = Round(_origin.Y + rect.y * scale);
        float right = Round(_origin.X + rect.xMax * scale),
            top = Round(_origin.Y + rect.yMax * scale);
        // A thin line is at least one pixel wide.
        return new(left, bottom, rect.width > 0 ? MathF.Max(1, right - left) : 0, rect.height > 0 ? MathF.Max(1, top - bottom) : 0);
    }

    public Vector2 ToGrid(Vector2 point) => isUpright ? _origin + point * scale : point * scale;

    public Vector2 ToWindow(Vector2 grid)
    {
        if (isUpright)
            return grid;
        var local = grid / scale;
        if (_modifier is not null)
            local = _modifier.ModifyVertex(local);
        return _origin + _across * local.X + _along * local.Y;
    }

    private static float Round(float value) => MathF.Floor(value + 0.5f);

    private static bool IsNear(Vector2 value, Vector2 other) => Vector2.DistanceSquared(value, other) < 1e-6f;
}
