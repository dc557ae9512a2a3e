using Game;
// What this library calls the choices of the game's easing.
using EasingDirectionType = Game.EasingType;
using EasingFunctionType = Game.EasingFunction;

namespace Glidework;

/// <summary>The easing of a component tween, which sheets write as (Back, EaseOut).</summary>
public readonly record struct Easing(EasingFunctionType easingFunctionType, EasingDirectionType easingDirectionType)
{
    public float Ease(float t, float d) => new SerializedTweenEasing(easingFunctionType, easingDirectionType).function(t, d);
}
