using System.Numerics;

namespace Utilities.Input;

/// <summary>Lets places that were chosen on one screen fit others.</summary>
public sealed class JoystickScreenScale
{
    public Vector2 referenceResolution = new(1920, 1080);

    /// <summary>At 0 the width decides, at 1 the height.</summary>
    public float widthHeightRatioBalance;

    public float GetScreenScale()
    {
        var scale = Engine.Input.screenSize / referenceResolution;
        return float.Lerp(scale.X, scale.Y, Math.Clamp(widthHeightRatioBalance, 0, 1));
    }
}
