using System.Numerics;

namespace Utilities;

/// <summary>A range between two vectors, usually written in a sheet as ((x, y, z), (x, y, z)).</summary>
public struct Vector3Range(Vector3 min, Vector3 max)
{
    public Vector3 min = min;
    public Vector3 max = max;

    /// <summary>Interpolates from min at 0 to max at 1, clamped.</summary>
    public readonly Vector3 Lerp(float t) => Vector3.Clamp(min + (max - min) * t, min, max);
}
