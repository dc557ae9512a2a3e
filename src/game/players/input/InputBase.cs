using System.Numerics;

namespace Utilities.Input;

/// <summary>A named input of the game, independent of the device.</summary>
public abstract class InputBase
{
    /// <summary>Called once per frame with all touch slots.</summary>
    public abstract void Update(TouchInput[] inputs);

    /// <summary>Whether a screen position lies inside an area in viewport coordinates.</summary>
    public static bool ValidateInputPosition(Rect viewportRect, Vector2 screenPosition) =>
        viewportRect.Contains(screenPosition / Engine.Input.screenSize);

    /// <summary>Returns false while the pointer is over the user interface, or a control is selected.</summary>
    public static bool ValidateInputIndex(int inputIndex) => Pointer.selected == null && !Pointer.IsOverUi(inputIndex);

    /// <summary>The first of these touch slots whose finger is inside the area; null when there is none.</summary>
    private protected static TouchInput? FindTouch(TouchInput[] inputs, int[] slots, Rect area)
    {
        foreach (int slot in slots)
            if (inputs[slot].inputPhase != InputPhase.NONE && ValidateInputPosition(area, inputs[slot].position))
                return inputs[slot];
        return null;
    }
}
