using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A cache of white nine-slice sprites with rounded corners, one for each radius.</summary>
internal static class RoundCorners
{
    private static readonly Dictionary<float, Sprite> _sprites = [];
    private static readonly Dictionary<float, Sprite> _holes = [];

    public static Sprite GetSprite(float radius)
    {
        if (_sprites.TryGetValue(radius, out var known))
            return known;
        float side = 2 * radius + 2; // with a little in the middle to stretch
        return _sprites[radius] = new Sprite
        {
            name = "Round" + radius.ToString(CultureInfo.InvariantCulture),
            size = new(side),
            border = new Vector4(radius),
            drawing = string.Create(CultureInfo.InvariantCulture, $"<rect width='{side}' height='{side}' rx='{radius}' fill='white'/>"),
        };
    }

    /// <summary>What is left of a square around a round hole: only its corners.</summary>
    public static Sprite GetHole(float radius)
    {
        if (_holes.TryGetValue(radius, out var known))
            return known;
        float side = 2 * radius + 2;
        return _holes[radius] = new Sprite
        {
            name = "Hole" + radius.ToString(CultureInfo.InvariantCulture),
            size = new(side),
            border = new Vector4(radius),
            drawing = string.Create(
                CultureInfo.InvariantCulture,
                $"<path fill='white' d='M0 0h{radius}a{radius} {radius} 0 0 0 {-radius} {radius}zM{side} 0v{radius}a{radius} {radius} 0 0 0 {-radius} {-radius}zM{side} {side}h{-radius}a{radius} {radius} 0 0 0 {radius} {-radius}zM0 {side}v{-radius}a{radius} {radius} 0 0 0 {radius} {radius}z'/>"
            ),
        };
    }
}
