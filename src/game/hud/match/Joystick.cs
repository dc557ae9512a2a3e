/*
 * Converts a joystick's input, given in screen pixels, into positions and sizes within the parent
 * rectangle. Each UpdateJoystick call recomputes everything from the input and the size kept by
 * OnCreate.
 */
using System.Numerics;
using Utilities.Input;

namespace Game.UI.HUD;

/// <summary>Draws an on-screen joystick, with its knob at the player's thumb.</summary>
public sealed class Joystick : Component
{
    public RectTransform joystickCenter = null!;

    /// <summary>These are scaled with the size of the joystick.</summary>
    public RectTransform[] scaledElements = [];

    private RectTransform _rectTransform = null!;
    private Vector2 _originalSize;

    protected override void OnCreate()
    {
        _rectTransform = (RectTransform)transform;
        // Kept because UpdateJoystick overwrites the size, and the scale must be relative to the
        // first one.
        _originalSize = _rectTransform.rect.size;
    }

    /// <param name="parent">Covers the screen.</param>
    public void UpdateJoystick(RectTransform parent, JoystickInput input)
    {
        var screen = Engine.Input.screenSize;
        _rectTransform.localPosition = new(parent.NormalizedToLocalPosition(input.center / screen), 0);
        _rectTransform.sizeDelta = parent.NormalizedToLocalScale(new Vector2(2 * input.radius) / screen);
        var scale = new Vector3(_rectTransform.sizeDelta / _originalSize, 1);
        foreach (var element in scaledElements)
            if (!Maths.Approximately(element.localScale.X, scale.X) || !Maths.Approximately(element.localScale.Y, scale.Y))
                element.localScale = scale;
        // Maps the axis from -1..1 to 0..1 of the rectangle resized above: 0 is the middle, and an
        // X of 1 is the right edge.
        joystickCenter.localPosition = new(_rectTransform.NormalizedToLocalPosition(new Vector2(0.5f) + input.axis * 0.5f), 0);
    }
}
