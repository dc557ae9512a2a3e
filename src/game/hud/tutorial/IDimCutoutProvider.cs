namespace Game;

/// <summary>An element that the tutorial points at: it stays bright while the rest is dimmed.</summary>
public interface IDimCutoutProvider
{
    /// <summary>In units of the canvas, relative to the position of the element.</summary>
    Rect cutoutRect { get; }
    Transform transform { get; }
    RectTransform? canvas { get; }
}
