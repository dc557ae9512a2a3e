/*
 * Derives a separate scale for width and height from a fixed screen size and a fixed safe area.
 * OnCreate applies them only if isIPhoneX holds, which is constantly false, so the object keeps
 * its scale; GetScale is static and works without an instance.
 */
using System.Numerics;

namespace Game;

public enum IPhoneXScalerMode
{
    None,
    ScaleDown,
    ScaleUp,
}

/// <summary>Scales a screen into the safe area of phones with rounded corners. The game does not use it, and on a desktop it does nothing.</summary>
public sealed class IPhoneXScaler : Component
{
    private static readonly Vector2 _iPhoneXSize = new(2436, 1125);
    private static readonly Vector2 _iPhoneXSMaxSize = new(2688, 1242);
    private static readonly Vector2 _safeAreaSize = new(2220, 1063);

    public IPhoneXScalerMode widthScaleMode = IPhoneXScalerMode.ScaleDown;
    public IPhoneXScalerMode heightScaleMode = IPhoneXScalerMode.ScaleDown;

    /// <summary>
    /// Both numbers must match exactly and in this order, so a screen of 1125 by 2436 does not
    /// count.
    /// </summary>
    public static bool iPhoneX => Input.screenSize == _iPhoneXSize;
    public static bool iPhoneXSMax => Input.screenSize == _iPhoneXSMaxSize;
    public static bool isIPhoneX => false;

    protected override void OnCreate()
    {
        if (isIPhoneX)
            transform.localScale = new(
                GetScale(widthScaleMode, _iPhoneXSize.X, _safeAreaSize.X),
                GetScale(heightScaleMode, _iPhoneXSize.Y, _safeAreaSize.Y),
                1
            );
    }

    /// <summary>
    /// For the width, ScaleDown gives 2220 / 2436, about 0.91, and ScaleUp the inverse, about 1.10.
    /// None gives 1, which leaves that axis unscaled.
    /// </summary>
    public static float GetScale(IPhoneXScalerMode mode, float screenSize, float safeAreaSize) =>
        mode switch
        {
            IPhoneXScalerMode.ScaleDown => safeAreaSize / screenSize,
            IPhoneXScalerMode.ScaleUp => screenSize / safeAreaSize,
            _ => 1,
        };
}
