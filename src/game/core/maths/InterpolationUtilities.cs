namespace Utilities;

public static class InterpolationUtilities
{
    /// <summary>A smooth pulse: 0 at time 0, 1 at 0.5 and 0 again at 1.</summary>
    public static float EaseInOutLoop(float time)
    {
        float rise = 1 - 2 * MathF.Abs(time - 0.5f);
        return rise <= 0.5f ? 2 * rise * rise : 1 - 2 * (1 - rise) * (1 - rise);
    }
}
