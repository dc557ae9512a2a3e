using Raylib_cs;

namespace Desktop;

/// <summary>
/// Detects a click that begins and ends within one frame, as a tap on a touch pad does. Raylib only reports the buttons' state at
/// the end of the frame, but every change of a button also resets its current gesture. So this sets a gesture that no mouse can
/// make, and looks whether it is still there.
/// </summary>
internal sealed class QuickClicks
{
    private const Gesture mark = Gesture.PinchIn;
    private const uint setGesture = 17; // among Raylib's automation events

    private bool _isMarked;

    /// <summary>True when a button changed since the last call; call it once a frame. It is unknown which button it was.</summary>
    public bool Take()
    {
        if (_isMarked && Raylib.GetGestureDetected() == mark)
            return false;
        bool clicked = _isMarked && !HasButtonChanged();
        Mark();
        return clicked;
    }

    private static bool HasButtonChanged()
    {
        for (var button = MouseButton.Left; button <= MouseButton.Back; button++)
            if (Raylib.IsMouseButtonPressed(button) || Raylib.IsMouseButtonReleased(button))
                return true;
        return false;
    }

    private unsafe void Mark()
    {
        var marking = new AutomationEvent { Type = setGesture };
        marking.Params[0] = (int)mark;
        Raylib.PlayAutomationEvent(marking);
        _isMarked = Raylib.GetGestureDetected() == mark;
    }
}
