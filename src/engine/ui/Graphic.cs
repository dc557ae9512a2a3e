using System.Numerics;

namespace Engine;

/// <summary>The base of everything that a canvas draws.</summary>
public abstract class Graphic : Component
{
    public Color color = Color.white;

    /// <summary>Whether it receives the pointer; when false, the pointer passes through.</summary>
    public bool takesPointer = true;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>The colour to draw in, with the alpha of the canvas groups above.</summary>
    protected Color shownColor { get; private set; }

    /// <summary>Draws in local units, with the pivot at zero.</summary>
    public virtual void Draw(IPainter painter) { }

    /// <summary>Whether the pointer meets it at this point of its rectangle, in local units.</summary>
    protected internal virtual bool IsHit(Vector2 point) => true;

    internal void Draw(IPainter painter, float alpha)
    {
        shownColor = color.WithAlpha(color.a * alpha);
        if (shownColor.a > 0)
            Draw(painter);
    }
}
