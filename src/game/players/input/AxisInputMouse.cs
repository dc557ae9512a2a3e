/*
 * Reads the mouse position or wheel, as configured, while the pointer is inside the allowed area.
 * The area also limits the wheel; outside it axis keeps its old value, so readers must check
 * input.
 */
namespace Utilities.Input;

/// <summary>The position of the mouse, or the movement of its wheel.</summary>
public sealed class AxisInputConfigurationMouse : AxisInputConfiguration
{
    public override InputPlatform platform => InputPlatform.PC;

    public override AxisInput GetInput() => new AxisInputMouse(this);
}

public sealed class AxisInputMouse(AxisInputConfigurationMouse configuration) : AxisInput
{
    public override void Update(TouchInput[] inputs)
    {
        input = ValidateInputPosition(configuration.allowedViewportArea, Engine.Input.mousePosition);
        if (input)
            axis = configuration.type == AxisInputType.POSITION ? Engine.Input.mousePosition : Engine.Input.scroll;
    }
}
