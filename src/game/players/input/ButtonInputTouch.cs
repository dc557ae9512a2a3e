namespace Utilities.Input;

public enum ButtonInputTouchAction
{
    PRESS,
    SWIPEUP,
    SWIPEDOWN,
    SWIPELEFT,
    SWIPERIGHT,
}

/// <summary>A touch or swipe inside an area of the screen. Leaving the area releases it.</summary>
public sealed class ButtonInputConfigurationTouch : ButtonInputConfiguration
{
    /// <summary>Indices of touch slots, in order of priority.</summary>
    public int[] touchIndices = [];
    public ButtonInputTouchAction touchAction;

    /// <summary>In viewport coordinates, from (0, 0) at the lower left to (1, 1).</summary>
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

    /// <summary>Also true when the finger is no longer reported at all.</summary>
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
