/*
 * Formats a number as padded whole degrees and minutes, in the invariant culture: 12.5 gives 12°
 * 30'.
 */
using System.Globalization;

namespace Game.UI.HUD;

/// <summary>Writes coordinates as degrees and decimal minutes.</summary>
public class TankCoordinateText : Text
{
    public static string GetDegreesDecimalMinutes(float value)
    {
        float degrees = MathF.Floor(value);
        return string.Format(CultureInfo.InvariantCulture, "{0,5:##0.}° {1:00.}'", degrees, (value - degrees) * 60);
    }
}
