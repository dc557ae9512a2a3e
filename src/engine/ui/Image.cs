using System.Numerics;

namespace Engine;

/// <summary>
/// How an image fills its rectangle: stretched, as a nine-slice, or partly from the left, from below or clockwise. A sprite with
/// borders is always drawn as a nine-slice.
/// </summary>
public enum ImageMode
{
    Simple,
    Sliced,
    Horizontal,
    Vertical,
    Radial,
}

/// <summary>Draws a sprite, or a plain rectangle without one (nothing if preserveAspect is set).</summary>
public class Image : Graphic
{
    public Sprite? sprite;

    /// <summary>Drawn under the sprite, in its own colours, such as a shadow.</summary>
    public Sprite? under;

    /// <summary>Drawn over the sprite, in its own colours, such as a highlight.</summary>
    public Sprite? over;
    public ImageMode mode;

    /// <summary>Keeps the sprite's aspect ratio, centred in the rectangle.</summary>
    public bool preserveAspect;
    public Material? material;

    /// <summary>Corner radius of a plain rectangle.</summary>
    public float corner;

    /// <summary>Offset of a drop shadow; 0 draws none.</summary>
    public float shadow;

    /// <summary>The visible part in the modes Horizontal, Vertical and Radial, from 0 to 1.</summary>
    [AuthoredProperty]
    public float fill
    {
        get => _fill;
        set => _fill = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
    }

    private static readonly Color _shadowColor = new Color32(0x0c, 0x0e, 0x22, 190);

    [Authored]
    private float _fill = 1;

    /// <summary>Replaces the sprite while a control is pressed, disabled or the like.</summary>
    internal Sprite? stateSprite;

    public override void Draw(IPainter painter)
    {
        var picture = stateSprite ?? sprite ?? (corner > 0 ? RoundCorners.GetSprite(corner) : null);
        var rect = rectTransform.rect;
        if (preserveAspect)
        {
            if (picture is null)
                return;
            rect = Fit(picture.size, rect);
        }
        if (mode == ImageMode.Horizontal && picture is { border: var border } && border != default)
        {
            // A nine-slice bar is shortened instead of cut off, so that its end keeps its shape.
            if (_fill <= 0)
                return;
            rect.width = MathF.Max(rect.width * _fill, MathF.Min(rect.width, border.X + border.Z - 2 * picture.margin));
        }
        var plain = Color.white.WithAlpha(shownColor.a);
        if (under is not null)
            DrawPart(painter, under, rect, plain);
        if (shadow > 0)
            DrawPart(painter, picture, new(rect.x, rect.y - shadow, rect.width, rect.height), _shadowColor * plain);
        DrawPart(painter, picture, rect, shownColor);
        if (over is not null)
            DrawPart(painter, over, rect, plain);
    }

    private void DrawPart(IPainter painter, Sprite? part, Rect rect, Color tint)
    {
        float margin = part?.margin ?? 0;
        rect = new(rect.x - margin, rect.y - margin, rect.width + 2 * margin, rect.height + 2 * margin);
        bool hasEdges = part is not null && part.border != default && mode is not (ImageMode.Vertical or ImageMode.Radial);
        painter.DrawImage(part, transform.worldMatrix, rect, hasEdges ? ImageMode.Sliced : mode, _fill, tint, material);
    }

    private static Rect Fit(Vector2 size, Rect room)
    {
        var fitted = size * MathF.Min(room.width / size.X, room.height / size.Y);
        var corner = room.center - fitted / 2;
        return new(corner.X, corner.Y, fitted.X, fitted.Y);
    }
}
