/*
 * Turns two yes-or-no questions about a device into a four-step button state. Each Update first
 * ages the one-frame states, then asks the subclass IsPressed from NONE or IsReleased from HELD,
 * so IsReleased only ever follows a successful IsPressed.
 */
namespace Utilities.Input;

public enum ButtonInputState
{
    NONE,
    PRESSED,
    RELEASED,
    HELD,
}

/// <summary>A button. PRESSED and RELEASED last for one frame each.</summary>
public abstract class ButtonInput : InputBase
{
    public ButtonInputState inputState { get; private set; }

    public override void Update(TouchInput[] inputs)
    {
        inputState = inputState switch
        {
            ButtonInputState.PRESSED => ButtonInputState.HELD,
            ButtonInputState.RELEASED => ButtonInputState.NONE,
            var state => state,
        };
        // Tests the aged state: a button let go right after its PRESSED frame passes through HELD
        // to RELEASED within one update.
        if (inputState == ButtonInputState.NONE)
        {
            if (IsPressed(inputs))
                inputState = ButtonInputState.PRESSED;
        }
        else if (IsReleased(inputs))
            inputState = ButtonInputState.RELEASED;
    }

    private protected abstract bool IsPressed(TouchInput[] inputs);
    private protected abstract bool IsReleased(TouchInput[] inputs);
}

public abstract class ButtonInputConfiguration : Asset
{
    public abstract InputPlatform platform { get; }
    public abstract ButtonInput GetInput();
}
