using System.Numerics;

namespace Utilities.Input;

/// <summary>Scales positions from a reference resolution to the current screen.</summary>
public sealed class JoystickScreenScale
{
    public Vector2 referenceResolution = new(1920, 1080);

    /// <summary>0 scales by the width, 1 by the height.</summary>
    public float widthHeightRatioBalance;

    public float GetScreenScale()
    {
        var scale = Engine.Input.screenSize / referenceResolution;
        return float.Lerp(scale.X, scale.Y, Math.Clamp(widthHeightRatioBalance, 0, 1));
    }
}
