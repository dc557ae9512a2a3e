using System.Numerics;

namespace Utilities.Input;

/// <summary>A stick that appears under a finger.</summary>
public sealed class JoystickInputConfigurationTouch : JoystickInputConfiguration
{
    public enum Anchor
    {
        TopLeft,
        TopRight,
        BottomLeft,
        BottomRight,
    }

    /// <summary>Slots of fingers; the first is asked first.</summary>
    public int[] touchIndices = [];

    /// <summary>The corner next to which the stick rests, and its distance from the edges in inches.</summary>
    public Anchor defaultCenterAnchor;
    public float defaultCenterOffset;

    /// <summary>In shares of the screen, from its lower left corner.</summary>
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
        input = touch != null;
    }
}
