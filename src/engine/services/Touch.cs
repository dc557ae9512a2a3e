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

    /// <summary>Simulated by the left mouse button, for on-screen sticks. The UI treats it as a mouse.</summary>
    public bool isMouse;

    /// <summary>The finger was lifted in the frame in which it came; the end shows in the next frame.</summary>
    internal bool endsNext;

    public readonly bool isOver => phase is TouchPhase.Ended or TouchPhase.Canceled;
}
