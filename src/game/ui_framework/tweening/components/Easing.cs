using Game;
// What this library calls the choices of the game's easing.
using EasingDirectionType = Game.EasingType;
using EasingFunctionType = Game.EasingFunction;

namespace Glidework;

/// <summary>How a component tween runs, which sheets write (Back, EaseOut).</summary>
public readonly record struct Easing(EasingFunctionType easingFunctionType, EasingDirectionType easingDirectionType)
{
    public float Ease(float t, float d) => new SerializedTweenEasing(easingFunctionType, easingDirectionType).function(t, d);
}
