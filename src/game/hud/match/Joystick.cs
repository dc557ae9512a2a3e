using System.Numerics;
using Utilities.Input;

namespace Game.UI.HUD;

/// <summary>A stick as it is drawn: where it stands, as large as it is, with its knob at the finger.</summary>
public sealed class Joystick : Component
{
    public RectTransform joystickCenter = null!;

    /// <summary>What grows and shrinks with the stick.</summary>
    public RectTransform[] scaledElements = [];

    private RectTransform _rectTransform = null!;
    private Vector2 _originalSize;

    protected override void OnCreate()
    {
        _rectTransform = (RectTransform)transform;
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
        joystickCenter.localPosition = new(_rectTransform.NormalizedToLocalPosition(new Vector2(0.5f) + input.axis * 0.5f), 0);
    }
}
