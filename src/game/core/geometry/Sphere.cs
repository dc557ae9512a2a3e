using System.Numerics;

namespace Utilities;

/// <summary>A sphere for ray tests.</summary>
public struct Sphere(Vector3 position, float radius)
{
    public Vector3 position = position;
    public float radius = radius;

    /// <summary>Whether the infinite line through the ray hits the sphere, also behind the origin. The distance is no limit.</summary>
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
