using System.Numerics;

namespace Utilities;

public static class BoundsUtilities
{
    /// <summary>The smallest box that contains all points. At least one point is required.</summary>
    public static Bounds CreateBoundsFromVectors(ReadOnlySpan<Vector3> points)
    {
        Vector3 min = new(float.MaxValue),
            max = new(float.MinValue);
        foreach (Vector3 point in points)
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return Bounds.Between(min, max);
    }
}
