using System.Numerics;

namespace Utilities.Input;

public enum AxisInputType
{
    POSITION,
    DELTA,
}

/// <summary>A two-dimensional input: a position on the screen, or a movement.</summary>
public abstract class AxisInput : InputBase
{
    public bool input { get; private protected set; }

    /// <summary>Keeps its last value while there is no input.</summary>
    public Vector2 axis { get; private protected set; }
}

public abstract class AxisInputConfiguration : Asset
{
    public AxisInputType type;

    /// <summary>In viewport coordinates, from (0, 0) at the lower left to (1, 1).</summary>
    public Rect allowedViewportArea = new(0, 0, 1, 1);

    public abstract InputPlatform platform { get; }
    public abstract AxisInput GetInput();
}
