using System.Numerics;

namespace Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>One finger on the screen during one frame.</summary>
public struct Touch
{
    public int fingerId;

    /// <summary>Pixels, from the lower left corner.</summary>
    public Vector2 position;
    public TouchPhase phase;

    /// <summary>Only the left mouse button, for sticks on the screen. The interface hears of it as a mouse.</summary>
    public bool isMouse;

    /// <summary>The finger left in the frame in which it came; its end shows in the next one.</summary>
    internal bool endsNext;

    public readonly bool isOver => phase is TouchPhase.Ended or TouchPhase.Canceled;
}
