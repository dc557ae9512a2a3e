namespace Utilities.Input;

/// <summary>A button of the mouse, in an area. Leaving the area lets go.</summary>
public sealed class ButtonInputConfigurationMouse : ButtonInputConfiguration
{
    public int mouseIndex = -1;

    /// <summary>In shares of the screen, from its lower left corner.</summary>
    public Rect allowedViewportArea = new(0, 0, 1, 1);

    public override InputPlatform platform => InputPlatform.PC;

    public override ButtonInput GetInput() => new ButtonInputMouse(this);
}

public sealed class ButtonInputMouse(ButtonInputConfigurationMouse configuration) : ButtonInput
{
    private bool isInArea => ValidateInputPosition(configuration.allowedViewportArea, Engine.Input.mousePosition);

    private protected override bool IsPressed(TouchInput[] inputs) =>
        Engine.Input.GetMouseButtonDown(configuration.mouseIndex) && ValidateInputIndex(configuration.mouseIndex) && isInArea;

    private protected override bool IsReleased(TouchInput[] inputs) => !Engine.Input.GetMouseButton(configuration.mouseIndex) || !isInArea;
}
