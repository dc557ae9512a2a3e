namespace Utilities.Input;

public enum ButtonInputTouchAction
{
    PRESS,
    SWIPEUP,
    SWIPEDOWN,
    SWIPELEFT,
    SWIPERIGHT,
}

/// <summary>A finger presses or swipes in an area. Leaving the area lets go.</summary>
public sealed class ButtonInputConfigurationTouch : ButtonInputConfiguration
{
    /// <summary>Slots of fingers; the first is asked first.</summary>
    public int[] touchIndices = [];
    public ButtonInputTouchAction touchAction;

    /// <summary>In shares of the screen, from its lower left corner.</summary>
    public Rect allowedViewportArea = new(0, 0, 1, 1);

    public override InputPlatform platform => InputPlatform.TOUCH;

    public override ButtonInput GetInput() => new ButtonInputTouch(this);
}

public sealed class ButtonInputTouch(ButtonInputConfigurationTouch configuration) : ButtonInput
{
    private const int none = -1;

    private int _touchIndex = none;

    private protected override bool IsPressed(TouchInput[] inputs)
    {
        foreach (int slot in configuration.touchIndices)
        {
            if (!ValidateInputPosition(configuration.allowedViewportArea, inputs[slot].position) || !Acts(inputs[slot]))
                continue;
            _touchIndex = slot;
            return true;
        }
        return false;
    }

    private bool Acts(TouchInput touch) =>
        configuration.touchAction switch
        {
            ButtonInputTouchAction.PRESS => touch.inputPhase == InputPhase.BEGAN,
            ButtonInputTouchAction.SWIPEUP => touch.swipePhase == SwipePhase.SWIPEUP,
            ButtonInputTouchAction.SWIPEDOWN => touch.swipePhase == SwipePhase.SWIPEDOWN,
            ButtonInputTouchAction.SWIPELEFT => touch.swipePhase == SwipePhase.SWIPELEFT,
            _ => touch.swipePhase == SwipePhase.SWIPERIGHT,
        };

    /// <summary>A finger that is gone altogether has let go, too.</summary>
    private protected override bool IsReleased(TouchInput[] inputs)
    {
        var touch = inputs[_touchIndex];
        bool isHeld = touch.inputPhase is InputPhase.BEGAN or InputPhase.HELD;
        if (isHeld && ValidateInputPosition(configuration.allowedViewportArea, touch.position))
            return false;
        _touchIndex = none;
        return true;
    }
}
