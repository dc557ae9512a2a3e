namespace Utilities.Input;

/// <summary>What touches may do.</summary>
public sealed class InputSettings
{
    public SwipeSettings swipeLeft = new();
    public SwipeSettings swipeRight = new();
    public SwipeSettings swipeUp = new();
    public SwipeSettings swipeDown = new();

    /// <summary>How many fingers count at the same time.</summary>
    public int allowedInputs = InputManager.maxInputs;
}

/// <summary>When a finger has swiped in one direction.</summary>
public sealed class SwipeSettings
{
    public bool allowed;

    /// <summary>Only once the finger leaves the screen.</summary>
    public bool swipeOnRelease;

    /// <summary>The shortest way, in inches.</summary>
    public float swipeTolerance = 0.1f;

    /// <summary>In seconds; 0 or less: as long as it likes.</summary>
    public float maxSwipeTime = -1;
}
