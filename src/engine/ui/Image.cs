using System.Numerics;

namespace Engine;

/// <summary>How a picture fills its rectangle: stretched, with unstretched edges, or in part from the left or like a clock.</summary>
public enum ImageMode { Simple, Sliced, Horizontal, Radial }

/// <summary>A picture, or a plain rectangle when it has none.</summary>
public class Image : Graphic
{
    public Sprite? sprite;
    public ImageMode mode;
    /// <summary>Keeps the picture's own proportions, in the middle of the rectangle.</summary>
    public bool preserveAspect;
    public Material? material;

    /// <summary>The part that the modes Horizontal and Radial show, from 0 to 1.</summary>
    [AuthoredProperty] public float fill { get => _fill; set => _fill = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1); }

    [Authored] private float _fill = 1;

    /// <summary>Shown in place of the picture while a control is in a state of its own.</summary>
    internal Sprite? stateSprite;

    public override void Draw(IPainter painter)
    {
        var rect = rectTransform.rect;
        var sprite = stateSprite ?? this.sprite;
        if (sprite is null) { painter.DrawImage(null, transform.worldMatrix, rect, mode, _fill, shownColor, material); return; }
        if (preserveAspect) rect = Fit(sprite.size, rect);
        bool sliced = sprite.border != default;
        // The end of a bar keeps its shape, so a bar with edges becomes shorter and is not cut off.
        if (mode == ImageMode.Horizontal && sliced)
        {
            if (_fill <= 0) return;
            rect.width = MathF.Max(rect.width * _fill, MathF.Min(rect.width, sprite.border.X + sprite.border.Z - 2 * sprite.margin));
        }
        rect = new(rect.x - sprite.margin, rect.y - sprite.margin, rect.width + 2 * sprite.margin, rect.height + 2 * sprite.margin);
        var shown = mode == ImageMode.Horizontal && sliced ? ImageMode.Sliced : mode;
        painter.DrawImage(sprite, transform.worldMatrix, rect, shown, _fill, shownColor, material);
    }

    private static Rect Fit(Vector2 size, Rect room)
    {
        float scale = MathF.Min(room.width / size.X, room.height / size.Y);
        var fitted = size * scale;
        var corner = room.center - fitted / 2;
        return new(corner.X, corner.Y, fitted.X, fitted.Y);
    }
}
