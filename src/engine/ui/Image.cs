using System.Numerics;

namespace Engine;

/// <summary>
/// How a picture fills its rectangle: as a whole, without stretching its edges, or in part from the left, from below or like a clock.
/// A picture that has edges never needs to be told Sliced.
/// </summary>
public enum ImageMode
{
    Simple,
    Sliced,
    Horizontal,
    Vertical,
    Radial,
}

/// <summary>A picture, or a plain rectangle when it has none. One that should keep its proportions then stays unseen.</summary>
public class Image : Graphic
{
    public Sprite? sprite;

    /// <summary>Lie under and over the picture and keep their own colours: shadows and rings, light and shade.</summary>
    public Sprite? under;
    public Sprite? over;
    public ImageMode mode;

    /// <summary>Keeps the picture's own proportions, in the middle of the rectangle.</summary>
    public bool preserveAspect;
    public Material? material;

    /// <summary>The radius of a plain rectangle's corners.</summary>
    public float corner;

    /// <summary>How far a shadow of the same shape lies below.</summary>
    public float shadow;

    /// <summary>The part that the modes Horizontal, Vertical and Radial show, from 0 to 1.</summary>
    [AuthoredProperty]
    public float fill
    {
        get => _fill;
        set => _fill = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
    }

    private static readonly Color _shadowColor = new Color32(0x0c, 0x0e, 0x22, 190);

    [Authored]
    private float _fill = 1;

    /// <summary>Shown in place of the picture while a control is in a state of its own.</summary>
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
            // The end of a bar keeps its shape, so a bar with edges becomes shorter where others are cut off.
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
