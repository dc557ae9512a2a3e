using System.Numerics;

namespace Engine;

/// <summary>The state of the mouse or a finger for the UI. The object stays the same while the finger is down.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger's number; <see cref="Pointer.mouse"/> for the mouse.</summary>
    public int finger { get; internal set; }

    /// <summary>In canvas units.</summary>
    public Vector2 position { get; internal set; }

    /// <summary>The movement since the last frame.</summary>
    public Vector2 delta { get; internal set; }

    /// <summary>Where it went down.</summary>
    public Vector2 pressPosition { get; internal set; }

    /// <summary>It has moved too far since the press to be a click.</summary>
    public bool isDragging { get; internal set; }

    /// <summary>Scroll wheel steps, positive up and to the right.</summary>
    public Vector2 scroll { get; internal set; }

    /// <summary>The graphic under it.</summary>
    public Graphic? over { get; internal set; }

    internal SceneObject? hovered;
    internal SceneObject? pressed;
    internal SceneObject? clicked;
    internal SceneObject? dragged;
}

// Pointer events for components. An event bubbles up from the graphic under the pointer to the first object with a handler,
// and there reaches all handlers.

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IPointerDown
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Raised after every OnPointerDown, even if the pointer has left the object.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Raised when the pointer went down and up on the same object without a drag.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent pointer);
}

public interface IScroll
{
    void OnScroll(PointerEvent pointer);
}

public interface IDrag
{
    /// <summary>The pointer went down: a drag may begin.</summary>
    void OnBeginDrag(PointerEvent pointer);

    /// <summary>It moved, and is far enough from the press to count as a drag.</summary>
    void OnDrag(PointerEvent pointer);

    /// <summary>The pointer went up, whether it moved or not.</summary>
    void OnEndDrag(PointerEvent pointer);
}
