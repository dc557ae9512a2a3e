using Raylib_cs;

namespace Desktop;

/// <summary>
/// Notices a click that began and ended within one frame, as a tap on a touch pad does. Raylib tells only how the buttons
/// stand afterwards, but each change of a button also ends its current gesture: so one that no mouse can make is left there.
/// </summary>
internal sealed class QuickClicks
{
    private const Gesture mark = Gesture.PinchIn;
    private const uint setGesture = 17; // among Raylib's automation events

    private bool _isMarked;

    /// <summary>Once a frame. Nobody knows which button it was.</summary>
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
