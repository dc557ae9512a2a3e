using System.Numerics;

namespace Engine;

/// <summary>An axis-aligned box, by its centre and its size.</summary>
public struct Bounds(Vector3 center, Vector3 size)
{
    public Vector3 center = center;
    public Vector3 size = size;

    public readonly Vector3 min => center - size / 2;
    public readonly Vector3 max => center + size / 2;

    public static Bounds Between(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);
}
