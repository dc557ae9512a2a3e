using System.Numerics;

namespace Utilities.Input;

/// <summary>An input of the game that has a name, whatever device it comes from.</summary>
public abstract class InputBase
{
    /// <summary>Once a frame, with all touch slots.</summary>
    public abstract void Update(TouchInput[] inputs);

    /// <summary>Whether a place lies in an area that is given in shares of the screen, from its lower left corner.</summary>
    public static bool ValidateInputPosition(Rect viewportRect, Vector2 screenPosition) =>
        viewportRect.Contains(screenPosition / Engine.Input.screenSize);

    /// <summary>False while the pointer, or anything that was selected with it, belongs to the interface.</summary>
    public static bool ValidateInputIndex(int inputIndex) => Pointer.selected == null && !Pointer.IsOverUi(inputIndex);

    /// <summary>The first of some slots whose finger is in the area.</summary>
    private protected static TouchInput? FindTouch(TouchInput[] inputs, int[] slots, Rect area)
    {
        foreach (int slot in slots)
            if (inputs[slot].inputPhase != InputPhase.NONE && ValidateInputPosition(area, inputs[slot].position))
                return inputs[slot];
        return null;
    }
}
