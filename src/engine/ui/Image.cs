using System.Numerics;

namespace Engine;

/// <summary>
/// How a picture fills its rectangle: as a whole, without stretching its edges, or in part from the left or like a clock.
/// A picture that has edges never needs to be told Sliced.
/// </summary>
public enum ImageMode { Simple, Sliced, Horizontal, Radial }

/// <summary>A picture, or a plain rectangle when it has none.</summary>
public class Image : Graphic
{
    public Sprite? sprite;
    public ImageMode mode;
    /// <summary>Keeps the picture's own proportions, in the middle of the rectangle.</summary>
    public bool preserveAspect;
    public Material? material;
    /// <summary>The radius of a plain rectangle's corners.</summary>
    public float corner;

    /// <summary>The part that the modes Horizontal and Radial show, from 0 to 1.</summary>
    [AuthoredProperty] public float fill { get => _fill; set => _fill = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1); }

    [Authored] private float _fill = 1;

    /// <summary>Shown in place of the picture while a control is in a state of its own.</summary>
    internal Sprite? stateSprite;

    public override void Draw(IPainter painter)
    {
        var picture = stateSprite ?? sprite ?? (corner > 0 ? RoundCorners.GetSprite(corner) : null);
        var rect = rectTransform.rect;
        if (picture is null) { painter.DrawImage(null, transform.worldMatrix, rect, mode, _fill, shownColor, material); return; }
        if (preserveAspect) rect = Fit(picture.size, rect);
        var shown = mode;
        if (picture.border != default && mode != ImageMode.Radial)
        {
            shown = ImageMode.Sliced;
            if (mode == ImageMode.Horizontal) Shorten(ref rect, picture);
        }
        float margin = picture.margin;
        rect = new(rect.x - margin, rect.y - margin, rect.width + 2 * margin, rect.height + 2 * margin);
        if (rect.width > 0) painter.DrawImage(picture, transform.worldMatrix, rect, shown, _fill, shownColor, material);
    }

    /// <summary>The end of a bar keeps its shape, so a bar with edges becomes shorter where others are cut off.</summary>
    private void Shorten(ref Rect rect, Sprite picture)
    {
        float edges = picture.border.X + picture.border.Z - 2 * picture.margin;
        rect.width = _fill > 0 ? MathF.Max(rect.width * _fill, MathF.Min(rect.width, edges)) : -2 * picture.margin;
    }

    private static Rect Fit(Vector2 size, Rect room)
    {
        float scale = MathF.Min(room.width / size.X, room.height / size.Y);
        var fitted = size * scale;
        var corner = room.center - fitted / 2;
        return new(corner.X, corner.Y, fitted.X, fitted.Y);
    }
}
