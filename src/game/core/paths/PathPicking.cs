using System.Numerics;

namespace Utilities;

/// <summary>Where a picking ray of a level editor passes a path.</summary>
internal static class PathPicking
{
    /// <summary>The intersection with a plane in front of the ray.</summary>
    public static bool Meets(this Ray ray, Vector3 normal, Vector3 pointOnPlane, out Vector3 hit)
    {
        normal = Maths.Normalize(normal);
        float slope = Vector3.Dot(ray.direction, normal);
        float distance = Maths.Approximately(slope, 0) ? 0 : Vector3.Dot(pointOnPlane - ray.origin, normal) / slope;
        hit = ray.origin + ray.direction * distance;
        return distance > 0;
    }

    /// <summary>The intersection with the plane that contains a line and faces the ray.</summary>
    public static bool MeetsLine(this Ray ray, Vector3 point0, Vector3 point1, out Vector3 hit)
    {
        Vector3 direction = Maths.Normalize(point1 - point0);
        if (direction.Approximately(ray.direction))
            return ray.Meets(-direction, point0, out hit);
        if (direction.Approximately(-ray.direction))
            return ray.Meets(direction, point1, out hit);
        Vector3 normal = Vector3.Cross(direction, Maths.Normalize(Vector3.Cross(direction, ray.direction)));
        return ray.Meets(normal, (point0 + point1) / 2, out hit);
    }
}
