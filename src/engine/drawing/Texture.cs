using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A texture: an image file of the content, or pixels made at run time.</summary>
public class Texture : Asset
{
    [ContentFile]
    public string file = "";
    public int width;
    public int height;
    public bool repeat;
    public bool smooth = true;

    /// <summary>The pixels of a texture made at run time, in rows from the top.</summary>
    public Color32[]? pixels;

    /// <summary>Grows with every change, so that the window knows when to upload again.</summary>
    public int version { get; private set; } = 1;

    /// <summary>The window's GPU copy.</summary>
    internal object? view;

    /// <summary>Call this after writing into the pixels.</summary>
    public void Changed() => version++;

    protected internal override void OnAfterDeserialize() => Changed();
}

/// <summary>An image for the UI or the world, or a part of a texture.</summary>
public class Sprite : Asset
{
    /// <summary>An SVG or image file; an SVG is rasterized at the size in which it is shown.</summary>
    [ContentFile]
    public string file = "";

    /// <summary>In place of a file: the elements of an SVG of this size, measured from its upper left corner.</summary>
    public string drawing = "";
    public Texture? texture;

    /// <summary>The part of the texture or image file, from 0 to 1 and measured from its upper left corner; empty means all of it.</summary>
    public Rect area;

    /// <summary>Size in UI units.</summary>
    public Vector2 size = new(64, 64);

    /// <summary>How far the image extends beyond its rectangle on every side, for a shadow or an outer ring.</summary>
    public float margin;

    /// <summary>Nine-slice borders, which are not stretched: left, bottom, right, top, including the margin.</summary>
    public Vector4 border;

    /// <summary>UI units to one unit of the world, for a SpriteRenderer.</summary>
    public float pixelsPerUnit = 100;

    /// <summary>Counts changes, so that the cached image is made again.</summary>
    public int version { get; private set; }

    protected internal override void OnAfterDeserialize() => version++;

    /// <summary>The drawing as a complete SVG file.</summary>
    public string GetSvg() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"<svg xmlns='http://www.w3.org/2000/svg' width='{size.X}' height='{size.Y}' viewBox='0 0 {size.X} {size.Y}'>{drawing}</svg>"
        );
}
