namespace Engine;

/// <summary>Something that a canvas shows.</summary>
public abstract class Graphic : Component
{
    public Color color = Color.white;

    /// <summary>The pointer meets it; without it the pointer goes on to what lies behind.</summary>
    public bool takesPointer = true;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>The colour to draw in: less solid when groups above say so.</summary>
    protected Color shownColor { get; private set; }

    /// <summary>Draws it in its own units, with the pivot at zero.</summary>
    public virtual void Draw(IPainter painter) { }

    internal void Draw(IPainter painter, float alpha)
    {
        shownColor = color.WithAlpha(color.a * alpha);
        if (shownColor.a > 0)
            Draw(painter);
    }
}
