using System.Numerics;

namespace Utilities;

/// <summary>A ball that can be pointed at.</summary>
public struct Sphere(Vector3 position, float radius)
{
    public Vector3 position = position;
    public float radius = radius;

    /// <summary>Whether the endless line through the ray meets the sphere, also behind its origin. The distance sets no limit.</summary>
    public static bool Raycast(Ray ray, float distance, Vector3 position, float radius)
    {
        Vector3 way = ray.direction * distance,
            origin = ray.origin;
        float b = 2 * Vector3.Dot(way, origin - position);
        float c = position.LengthSquared() + origin.LengthSquared() - 2 * Vector3.Dot(position, origin) - radius * radius;
        return b * b - 4 * way.LengthSquared() * c >= 0;
    }

    public readonly bool Raycast(Ray ray, float distance) => Raycast(ray, distance, position, radius);
}
