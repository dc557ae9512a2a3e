using System.Numerics;

namespace Engine;

/// <summary>Something that a canvas shows.</summary>
public abstract class Graphic : Component
{
    public Color color = Color.white;
    public bool takesPointer = true;

    public virtual void Draw(IPainter painter) { }
}

public enum ImageMode { Simple, Sliced, Horizontal, Radial }

public class Image : Graphic
{
    public Sprite? sprite;
    public ImageMode mode;
    public float fill = 1;
    public bool preserveAspect;
    public Material? material;
}

public class Text : Graphic
{
    public string text = "";
    public float fontSize = 16;
    public bool bold, rich;
}

/// <summary>A see-through factor for all below it.</summary>
public sealed class CanvasGroup : Component
{
    public float alpha = 1;
    public bool takesPointer = true;
}

/// <summary>Hides what lies outside its rectangle, to the eye and to the pointer.</summary>
public sealed class Mask : Component;

/// <summary>All that a window offers the interface. Places are in the canvas's units.</summary>
public interface IPainter
{
    void DrawImage(Sprite? sprite, in Matrix4x4 place, Rect rect, ImageMode mode, float fill, Color color, Material? material);
    void DrawText(string text, in Matrix4x4 place, Rect rect, Text style, Color color);
    void DrawMesh(ReadOnlySpan<Vector2> vertices, ReadOnlySpan<Color32> colors, ReadOnlySpan<int> triangles, in Matrix4x4 place, Color color);
    void PushClip(in Matrix4x4 place, Rect rect);
    void PopClip();
}

/// <summary>Knows how wide letters are, also without a window.</summary>
public interface ITextMetrics
{
    float GetWidth(ReadOnlySpan<char> text, float fontSize, bool bold);
}

/// <summary>Without a font file every letter is half an em wide.</summary>
public sealed class PlainTextMetrics : ITextMetrics
{
    public float GetWidth(ReadOnlySpan<char> text, float fontSize, bool bold) => text.Length * fontSize / 2;
}
