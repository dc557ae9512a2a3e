/*
 * Lets an analogue axis act as a button by comparing its value with a threshold, inclusively: with
 * a minimum of 0.5, a value of 0.5 presses and 0.49 releases. ButtonInput turns this level into
 * single-frame states.
 */
namespace Utilities.Input;

/// <summary>An analogue trigger that counts as pressed above a minimum value.</summary>
public sealed class ButtonInputConfigurationAxis : ButtonInputConfiguration
{
    public DeviceAxis axis = null!;
    public float minimumValue;

    public override InputPlatform platform => InputPlatform.PC;

    public override ButtonInput GetInput() => new ButtonInputAxis(this);
}

public sealed class ButtonInputAxis(ButtonInputConfigurationAxis configuration) : ButtonInput
{
    private protected override bool IsPressed(TouchInput[] inputs) => configuration.axis.value >= configuration.minimumValue;

    private protected override bool IsReleased(TouchInput[] inputs) => !IsPressed(inputs);
}
