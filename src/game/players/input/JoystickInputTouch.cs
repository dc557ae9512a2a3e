/*
 * Turns one finger into a joystick that rests near a corner of the screen. The configuration
 * creates the JoystickInputTouch, whose Update looks for a matching touch and passes its position
 * to UpdateVirtualJoystick of the base class, or calls Release once when the touch is gone. Sizes
 * are set in inches and converted with the screen's dpi.
 */
using System.Numerics;

namespace Utilities.Input;

/// <summary>A virtual joystick for touch screens.</summary>
public sealed class JoystickInputConfigurationTouch : JoystickInputConfiguration
{
    public enum Anchor
    {
        TopLeft,
        TopRight,
        BottomLeft,
        BottomRight,
    }

    /// <summary>Indices of touch slots, in order of priority.</summary>
    public int[] touchIndices = [];

    /// <summary>The screen corner next to which the joystick rests.</summary>
    public Anchor defaultCenterAnchor;

    /// <summary>The distance from the screen edges, in inches.</summary>
    public float defaultCenterOffset;

    /// <summary>In viewport coordinates, from (0, 0) at the lower left to (1, 1).</summary>
    public Rect allowedViewportArea = new(0, 0, 1, 1);

    public override InputPlatform platform => InputPlatform.TOUCH;

    public override JoystickInput GetInput() => new JoystickInputTouch(this);
}

public sealed class JoystickInputTouch : JoystickInput
{
    private readonly JoystickInputConfigurationTouch _touchConfiguration;

    public JoystickInputTouch(JoystickInputConfigurationTouch configuration)
    {
        _touchConfiguration = configuration;
        Initialize();
    }

    private protected override JoystickInputConfiguration configuration => _touchConfiguration;
    public override float radius => _touchConfiguration.joystickRadius * Engine.Input.dpi;

    public override Vector2 defaultCenter
    {
        get
        {
            // Adding the radius makes the offset the gap between the joystick's rim and the edges.
            // With radius 0.5, offset 0.25 and 100 dpi this is 75 pixels; on a 1000 x 800 screen,
            // BottomLeft gives (75, 75) and TopRight (925, 725), as y grows upwards.
            float distance = (_touchConfiguration.joystickRadius + _touchConfiguration.defaultCenterOffset) * Engine.Input.dpi;
            var far = Engine.Input.screenSize - new Vector2(distance);
            var anchor = _touchConfiguration.defaultCenterAnchor;
            return new(
                anchor is JoystickInputConfigurationTouch.Anchor.TopLeft or JoystickInputConfigurationTouch.Anchor.BottomLeft
                    ? distance
                    : far.X,
                anchor is JoystickInputConfigurationTouch.Anchor.TopLeft or JoystickInputConfigurationTouch.Anchor.TopRight
                    ? far.Y
                    : distance
            );
        }
    }

    public override void Update(TouchInput[] inputs)
    {
        var touch = FindTouch(inputs, _touchConfiguration.touchIndices, _touchConfiguration.allowedViewportArea);
        if (touch != null)
            UpdateVirtualJoystick(touch.position);
        else if (input)
            Release();
        // Set last, because the code above needs the previous value: UpdateVirtualJoystick places
        // the centre only while input is still false, and Release runs only in the first update
        // without a touch.
        input = touch != null;
    }
}
