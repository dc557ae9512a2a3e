namespace Utilities.Input;

/// <summary>A mouse button, inside an area of the screen. Leaving the area releases it.</summary>
public sealed class ButtonInputConfigurationMouse : ButtonInputConfiguration
{
    public int mouseIndex = -1;

    /// <summary>In viewport coordinates, from (0, 0) at the lower left to (1, 1).</summary>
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
