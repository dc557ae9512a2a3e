namespace Utilities.Input;

/// <summary>Which touches and swipes are allowed.</summary>
public sealed class InputSettings
{
    public SwipeSettings swipeLeft = new();
    public SwipeSettings swipeRight = new();
    public SwipeSettings swipeUp = new();
    public SwipeSettings swipeDown = new();

    /// <summary>The maximum number of fingers at the same time.</summary>
    public int allowedInputs = InputManager.maxInputs;
}

/// <summary>When a movement in one direction counts as a swipe.</summary>
public sealed class SwipeSettings
{
    public bool allowed;

    /// <summary>Triggers only when the finger is lifted.</summary>
    public bool swipeOnRelease;

    /// <summary>The minimum length in inches.</summary>
    public float swipeTolerance = 0.1f;

    /// <summary>The maximum duration in seconds; 0 or less means no limit.</summary>
    public float maxSwipeTime = -1;
}
