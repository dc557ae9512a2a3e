namespace Utilities.Input;

/// <summary>All inputs of the game, for every platform. Each has the name of its asset.</summary>
public sealed class InputConfiguration : Asset
{
    public const string defaultInputConfigurationName = "DefaultInputConfiguration";

    public AxisInputConfiguration[] axes = [];
    public ButtonInputConfiguration[] buttons = [];
    public JoystickInputConfiguration[] joysticks = [];

    public static InputConfiguration? LoadDefaultConfiguration() => Resources.Load<InputConfiguration>(defaultInputConfigurationName);
}
