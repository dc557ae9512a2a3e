/*
 * Reads a joystick directly from two device axes. The configuration holds the settings and creates
 * the JoystickInputAxis, whose Update ignores the touches passed in and writes the base class's
 * input and axis. The centre is only a place on the screen here and does not affect the axis.
 */
using System.Numerics;

namespace Utilities.Input;

/// <summary>A gamepad stick, or keys that replace it.</summary>
public sealed class JoystickInputConfigurationAxis : JoystickInputConfiguration
{
    public DeviceAxis horizontalInputAxis = null!;
    public DeviceAxis verticalInputAxis = null!;

    /// <summary>The position on the screen, in pixels of the reference resolution.</summary>
    public Vector2 defaultPosition;
    public JoystickScreenScale screenScale = new();

    public override InputPlatform platform => InputPlatform.PC;

    public override JoystickInput GetInput() => new JoystickInputAxis(this);
}

public sealed class JoystickInputAxis : JoystickInput
{
    private readonly JoystickInputConfigurationAxis _axisConfiguration;

    public JoystickInputAxis(JoystickInputConfigurationAxis configuration)
    {
        _axisConfiguration = configuration;
        // Must follow the assignment above, because defaultCenter reads the configuration.
        Initialize();
    }

    private protected override JoystickInputConfiguration configuration => _axisConfiguration;
    public override Vector2 defaultCenter => _axisConfiguration.defaultPosition * _axisConfiguration.screenScale.GetScreenScale();
    public override float radius => _axisConfiguration.joystickRadius * _axisConfiguration.screenScale.GetScreenScale();

    public override void Update(TouchInput[] inputs)
    {
        var value = new Vector2(_axisConfiguration.horizontalInputAxis.value, _axisConfiguration.verticalInputAxis.value);
        input = !value.IsNearlyZero();
        // A value of (1, 1) is shortened to about (0.71, 0.71). Release runs in each idle update
        // and keeps the last axis for AxisType.Preserve.
        if (input)
            axis = value.ClampMagnitude(1);
        else
            Release();
    }
}
