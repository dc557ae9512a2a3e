/*
 * Makes a keyboard key a button: the key going down starts the press, and the key being up ends
 * it. Testing for up, not for a release event, means that a missed event cannot leave it held.
 */
namespace Utilities.Input;

/// <summary>A key of the keyboard.</summary>
public sealed class ButtonInputConfigurationKey : ButtonInputConfiguration
{
    public Key key;

    public override InputPlatform platform => InputPlatform.PC;

    public override ButtonInput GetInput() => new ButtonInputKey(this);
}

public sealed class ButtonInputKey(ButtonInputConfigurationKey configuration) : ButtonInput
{
    private protected override bool IsPressed(TouchInput[] inputs) => Engine.Input.GetKeyDown(configuration.key);

    private protected override bool IsReleased(TouchInput[] inputs) => !Engine.Input.GetKey(configuration.key);
}
