/*
 * Compares each button's state with the one kept by the last EndFrame, so a press or release shows
 * until the next EndFrame. Set takes in changes during a frame, but postpones a release that
 * follows a press in that same frame.
 */
namespace Engine;

/// <summary>Which keys or buttons are held, pressed and released. A press shorter than a frame still shows for one frame.</summary>
internal sealed class ButtonStates(int count)
{
    private readonly bool[] _held = new bool[count];
    private readonly bool[] _heldBefore = new bool[count];
    private readonly bool[] _releasedAtOnce = new bool[count];

    public bool isAnyPressed
    {
        get
        {
            for (int button = 0; button < count; button++)
                if (IsPressed(button))
                    return true;
            return false;
        }
    }

    public bool IsHeld(int button) => _held[button];

    public bool IsPressed(int button) => _held[button] && !_heldBefore[button];

    public bool IsReleased(int button) => !_held[button] && _heldBefore[button];

    /// <summary>Returns whether it went down.</summary>
    public bool Set(int button, bool held)
    {
        bool wentDown = held && (!_held[button] || _releasedAtOnce[button]);
        // Such a release is only noted here and _held stays true; another press in the frame
        // clears the note and counts as going down again.
        _releasedAtOnce[button] = !held && IsPressed(button);
        if (!_releasedAtOnce[button])
            _held[button] = held;
        return wentDown;
    }

    public void ReleaseAll()
    {
        for (int button = 0; button < count; button++)
            Set(button, false);
    }

    public void EndFrame()
    {
        // Copied before postponed releases take effect, so those buttons have _heldBefore true and
        // _held false, and IsReleased reports them next frame.
        _held.CopyTo(_heldBefore, 0);
        for (int button = 0; button < count; button++)
            _held[button] &= !_releasedAtOnce[button];
        Array.Clear(_releasedAtOnce);
    }

    public void Reset()
    {
        Array.Clear(_held);
        Array.Clear(_heldBefore);
        Array.Clear(_releasedAtOnce);
    }
}
