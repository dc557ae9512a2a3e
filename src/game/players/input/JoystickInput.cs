using System.Numerics;

namespace Utilities.Input;

/// <summary>
/// How the centre of a virtual joystick behaves: it stays, jumps to where the finger touches (OnInput) or follows the
/// finger (Mobile). The Revert types return to the default position on release.
/// </summary>
public enum CenterType
{
    Fixed,
    FixedOnInput,
    FixedOnInputRevert,
    Mobile,
    MobileRevert,
}

/// <summary>Whether a released joystick returns to its centre or keeps its direction.</summary>
public enum AxisType
{
    Center,
    Preserve,
}

/// <summary>A joystick: a gamepad stick, or a virtual one on the screen.</summary>
public abstract class JoystickInput : InputBase
{
    /// <summary>True while the joystick is in use.</summary>
    public bool input { get; private protected set; }

    /// <summary>The direction and tilt, with a length of at most 1.</summary>
    public Vector2 axis { get; private protected set; }

    /// <summary>In pixels, like <see cref="defaultCenter"/> and <see cref="radius"/>.</summary>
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

    /// <summary>In inches for touch, otherwise in pixels of the reference resolution.</summary>
    public float joystickRadius;

    public abstract InputPlatform platform { get; }
    public abstract JoystickInput GetInput();
}
