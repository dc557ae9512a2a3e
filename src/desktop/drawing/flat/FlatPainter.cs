/*
 * Builds the quads of one view on the CPU and sorts them by material and texture into the groups
 * of a QuadBuffer. Begin has to come first for a view: it empties the groups and stores the
 * camera's axes, position and frustum, on which the later calls depend. Shapes and trail bands
 * take their axes from Directions and their texture from the atlas of FlatShapes, while sprites
 * bring their own transform and texture. Nothing is drawn here: the filled buffer still needs
 * QuadBuffer.Upload, which sets where each group starts, before its groups can be drawn.
 */
using System.Numerics;

namespace Desktop;

/// <summary>Turns sprites, flat shapes and trails into quads for one camera.</summary>
internal sealed class FlatPainter
{
    /// <summary>Shapes on the floor are drawn a little above it, to avoid z-fighting.</summary>
    private const float aboveFloor = 0.03f;

    /// <summary>
    /// Serves shapes and bands that come without a material. The defaults are shared instances
    /// because QuadBuffer.GroupOf compares materials by reference, so a new one per call would open
    /// a new group per quad.
    /// </summary>
    private static readonly Material _light = new()
    {
        name = "Light",
        shader = "flat",
        blend = Blend.Light,
        queue = 3000,
        doubleSided = true,
    };
    private static readonly Material _cover = new()
    {
        name = "Cover",
        shader = "flat",
        blend = Blend.Cover,
        queue = 3000,
        doubleSided = true,
    };

    private static readonly Material _coverDarkened = new()
    {
        name = "CoverDarkened",
        shader = "flatDarkened",
        blend = Blend.Cover,
        queue = 3000,
        doubleSided = true,
    };

    private readonly uint _shapes = FlatShapes.Load();
    private Vector3 _right;
    private Vector3 _up;
    private Vector3 _towardsEye;
    private Vector3 _eye;
    private Frustum _picture;

    public readonly QuadBuffer quads = new();

    public void Begin(in View view)
    {
        quads.Clear();
        _right = view.right;
        _up = view.up;
        _towardsEye = -view.forward;
        _eye = view.eye;
        _picture = new(view.worldToClip);
    }

    /// <summary>Adds a shape centred at a point; <paramref name="way"/> is its up direction, or the direction in which it flies.</summary>
    public void Add(FlatShape shape, Facing facing, Vector3 at, Vector3 way, float width, float length, Color color, Material? material)
    {
        if (material is not null)
            color *= material.color;
        if (color.a <= 0.002f || width <= 0)
            return;
        // Up is negative Z, so this lifts the shape just off the floor at Z 0, whatever height the
        // caller gave.
        if (facing == Facing.Floor)
            at.Z = -aboveFloor;
        // The box is sized by the sum of both sides, which holds the quad however it is turned:
        // for 2 by 6 the corners lie 3.16 from the centre, within half of 8.
        if (!_picture.Touches(new(at, new(width + length))))
            return;
        var (across, along) = Directions(facing, at, way);
        var (left, top, size) = FlatShapes.PlaceOf(shape);
        bool turned = facing == Facing.Along || shape == FlatShape.Dash;
        AddQuad(
            quads.GroupOf(material ?? _light, _shapes),
            at,
            across * (width / 2),
            along * (length / 2),
            new(left, top, size, size),
            color,
            turned
        );
    }

    /// <summary>The camera's up vector, rotated by an angle in radians.</summary>
    public Vector3 Upwards(float angle) => _up * MathF.Cos(angle) - _right * MathF.Sin(angle);

    public void Add(SpriteRenderer renderer, Sprite sprite, uint texture, Rect area, bool isPremultiplied)
    {
        // Rows 1 and 2 of the matrix are the sprite's X and Y axes, with the transform's scale in
        // their lengths, so no separate scale is applied. A sprite 100 pixels wide at 50 per unit
        // gets a half width of 1 before that scale.
        ref readonly var place = ref renderer.transform.worldMatrix;
        var half = sprite.size / sprite.pixelsPerUnit / 2;
        var across = new Vector3(place.M11, place.M12, place.M13) * half.X;
        var along = new Vector3(place.M21, place.M22, place.M23) * half.Y;
        var color = renderer.color;
        // A colour in the property block multiplies the renderer's colour rather than replacing
        // it.
        if (renderer.properties is { } block && block.Find(ShaderProperty.color) >= 0)
        {
            var tint = block.GetVector(ShaderProperty.color);
            color *= new Color(tint.X, tint.Y, tint.Z, tint.W);
        }
        AddQuad(
            quads.GroupOf(renderer.material ?? (isPremultiplied ? _coverDarkened : _cover), texture),
            place.Translation,
            across,
            along,
            area,
            color,
            turned: false
        );
    }

    /// <summary>Adds a segment of a trail between two points, with a colour at each end.</summary>
    public void AddBand(Vector3 from, Vector3 to, float width, Color fromColor, Color toColor, Material? material)
    {
        // The width is laid square to both the band and the line of sight at its end point. Both
        // ends share it, so the sides stay parallel.
        var (across, _) = Directions(Facing.Along, to, to - from);
        across *= width / 2;
        var (left, top, size) = FlatShapes.PlaceOf(FlatShape.Square);
        var quad = quads.GroupOf(material ?? _light, _shapes).AddQuad();
        // All four corners read the centre of the opaque square, so only the vertex colours show,
        // blending from one end to the other.
        var middle = new Vector2(left + size / 2, top + size / 2);
        quad[0] = new()
        {
            position = from - across,
            uv = middle,
            color = fromColor,
        };
        quad[1] = new()
        {
            position = from + across,
            uv = middle,
            color = fromColor,
        };
        quad[2] = new()
        {
            position = to + across,
            uv = middle,
            color = toColor,
        };
        quad[3] = new()
        {
            position = to - across,
            uv = middle,
            color = toColor,
        };
    }

    private (Vector3 across, Vector3 along) Directions(Facing facing, Vector3 at, Vector3 way)
    {
        switch (facing)
        {
            case Facing.Floor or Facing.Flat:
                var flat = new Vector3(way.X, way.Y, 0);
                // A zero or vertical direction has no heading on the floor and can't be
                // normalised, so Y stands in for it.
                flat = flat.LengthSquared() < 1e-8f ? Vector3.UnitY : Vector3.Normalize(flat);
                return (new(flat.Y, -flat.X, 0), flat);
            case Facing.Along:
                var along = way.LengthSquared() < 1e-8f ? Vector3.UnitY : Vector3.Normalize(way);
                // Turns the quad about its direction of flight until it faces the eye. Seen end-on
                // the cross product vanishes, and the camera's right is used.
                var across = Vector3.Cross(along, _eye - at);
                return (across.LengthSquared() < 1e-8f ? _right : Vector3.Normalize(across), along);
            default:
                // Removes the part of the direction that runs along the view, so that the shape
                // lies parallel to the picture plane. If almost nothing is left, the camera's own
                // axes serve.
                var upwards = way - _towardsEye * Vector3.Dot(way, _towardsEye);
                if (upwards.LengthSquared() < 1e-6f)
                    return (_right, _up);
                upwards = Vector3.Normalize(upwards);
                return (Vector3.Cross(upwards, -_towardsEye), upwards);
        }
    }

    /// <summary>Flying shapes point right in the atlas; when turned, they point along their direction.</summary>
    private static void AddQuad(QuadBuffer.Group group, Vector3 at, Vector3 across, Vector3 along, Rect area, Color color, bool turned)
    {
        Color32 paint = color;
        var quad = group.AddQuad();
        Vector2 topLeft = area.min,
            topRight = new(area.xMax, area.y),
            lowerLeft = new(area.x, area.yMax),
            lowerRight = area.max;
        // The corners go round the quad, because the index buffer joins 0, 1, 2 and 0, 2, 3.
        // Unturned, the top of the picture lies at the far end of along; turned, u grows in that
        // direction instead.
        quad[0] = new()
        {
            position = at - across - along,
            uv = turned ? topLeft : lowerLeft,
            color = paint,
        };
        quad[1] = new()
        {
            position = at - across + along,
            uv = turned ? topRight : topLeft,
            color = paint,
        };
        quad[2] = new()
        {
            position = at + across + along,
            uv = turned ? lowerRight : topRight,
            color = paint,
        };
        quad[3] = new()
        {
            position = at + across - along,
            uv = turned ? lowerLeft : lowerRight,
            color = paint,
        };
    }
}
