using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A cache of white nine-slice sprites with rounded corners, one for each radius.</summary>
internal static class RoundCorners
{
    private static readonly Dictionary<float, Sprite> _sprites = [];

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
}
