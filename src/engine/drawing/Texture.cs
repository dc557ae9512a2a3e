using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A picture: a file among the content, or pixels made at run time.</summary>
public class Texture : Asset
{
    [ContentFile]
    public string file = "";
    public int width;
    public int height;
    public bool repeat;
    public bool smooth = true;

    /// <summary>Pixels in rows from the top, of a picture made at run time.</summary>
    public Color32[]? pixels;

    /// <summary>Grows with every change, so that the window knows when to upload again.</summary>
    public int version { get; private set; } = 1;

    /// <summary>What the window keeps of it.</summary>
    internal object? view;

    /// <summary>To be called after writing into the pixels.</summary>
    public void Changed() => version++;

    protected internal override void OnAfterDeserialize() => Changed();
}

/// <summary>A picture for the interface or for the world, perhaps a part of a larger one.</summary>
public class Sprite : Asset
{
    /// <summary>A drawing as SVG, or a picture file; painted at the size in which it is shown.</summary>
    [ContentFile]
    public string file = "";

    /// <summary>In place of a file: the elements of an SVG of this size, measured from its upper left corner.</summary>
    public string drawing = "";
    public Texture? texture;

    /// <summary>Part of the texture in shares of its size; empty means all of it.</summary>
    public Rect area;

    /// <summary>Size in interface units.</summary>
    public Vector2 size = new(64, 64);

    /// <summary>How far the picture reaches over the rectangle it is shown in, on every side: room for a shadow or an outer ring.</summary>
    public float margin;

    /// <summary>Left, bottom, right, top: what a nine-slice image does not stretch, the margin included.</summary>
    public Vector4 border;

    /// <summary>Units of a sprite in the world.</summary>
    public float pixelsPerUnit = 100;

    /// <summary>Grows with every change, so that whoever paints it knows when to do so again.</summary>
    public int version { get; private set; }

    protected internal override void OnAfterDeserialize() => version++;

    /// <summary>The drawing as a complete SVG file.</summary>
    public string GetSvg() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"<svg xmlns='http://www.w3.org/2000/svg' width='{size.X}' height='{size.Y}' viewBox='0 0 {size.X} {size.Y}'>{drawing}</svg>"
        );
}
