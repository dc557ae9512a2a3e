using System.Numerics;

namespace Engine;

/// <summary>The mouse or a finger, as the interface meets it. It stays the same object while the finger is down.</summary>
public sealed class PointerEvent
{
    /// <summary>The finger's number; <see cref="Pointer.mouse"/> for the mouse.</summary>
    public int finger { get; internal set; }

    /// <summary>In units of the canvas, like all places in the world of a canvas.</summary>
    public Vector2 position { get; internal set; }

    /// <summary>The way since the last frame.</summary>
    public Vector2 delta { get; internal set; }

    /// <summary>Where it went down.</summary>
    public Vector2 pressPosition { get; internal set; }

    /// <summary>It has moved far enough since it went down that nobody would call it a click.</summary>
    public bool isDragging { get; internal set; }

    /// <summary>Notches of the wheel, up and to the right.</summary>
    public Vector2 scroll { get; internal set; }

    /// <summary>The graphic under it.</summary>
    public Graphic? over { get; internal set; }

    internal SceneObject? hovered;
    internal SceneObject? pressed;
    internal SceneObject? clicked;
    internal SceneObject? dragged;
}

// What a component can hear of a pointer. An event goes from the graphic under the pointer upwards to the first object
// that has a handler for it, and there to all of them.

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

/// <summary>Follows every OnPointerDown, wherever the pointer is by then.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>The pointer went down and up on one object, and nothing was dragged meanwhile.</summary>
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

    /// <summary>It moved, and has left the spot where it went down.</summary>
    void OnDrag(PointerEvent pointer);

    /// <summary>The pointer went up, whether it moved or not.</summary>
    void OnEndDrag(PointerEvent pointer);
}
