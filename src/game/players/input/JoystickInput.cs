using System.Numerics;

namespace Utilities.Input;

/// <summary>What the middle of a stick does: stays, goes to where the finger comes down, or follows the finger; and whether it goes back.</summary>
public enum CenterType
{
    Fixed,
    FixedOnInput,
    FixedOnInputRevert,
    Mobile,
    MobileRevert,
}

/// <summary>Whether a stick that is let go returns to its middle or keeps its direction.</summary>
public enum AxisType
{
    Center,
    Preserve,
}

/// <summary>A stick, real or drawn on the screen.</summary>
public abstract class JoystickInput : InputBase
{
    /// <summary>Somebody moves it.</summary>
    public bool input { get; private protected set; }

    /// <summary>How far it leans, at most 1.</summary>
    public Vector2 axis { get; private protected set; }

    /// <summary>In pixels, as are the next two.</summary>
    public Vector2 center { get; private protected set; }
    public abstract Vector2 defaultCenter { get; }
    public abstract float radius { get; }

    private protected abstract JoystickInputConfiguration configuration { get; }

    public void Initialize() => center = defaultCenter;

    private protected void UpdateVirtualJoystick(Vector2 position)
    {
        if (radius is not > 0)
        {
            axis = default;
            return;
        }
        if (!input)
            center = configuration.centerType == CenterType.Fixed ? position : position - axis * radius;
        axis = (position - center) / radius;
        if (axis.LengthSquared() <= 1)
            return;
        axis = Vector2.Normalize(axis);
        if (configuration.centerType is CenterType.Mobile or CenterType.MobileRevert)
            center = position - axis * radius;
    }

    private protected void Release()
    {
        if (configuration.axisType == AxisType.Center)
            axis = default;
        if (configuration.centerType is CenterType.FixedOnInputRevert or CenterType.MobileRevert)
            center = defaultCenter;
    }
}

public abstract class JoystickInputConfiguration : Asset
{
    public CenterType centerType;
    public AxisType axisType;

    /// <summary>In inches for fingers, otherwise in pixels of the reference screen.</summary>
    public float joystickRadius;

    public abstract InputPlatform platform { get; }
    public abstract JoystickInput GetInput();
}
