using System.Numerics;

namespace Utilities;

/// <summary>
/// For planes whose D is the distance from the origin along the normal. The methods of the standard <see cref="Plane"/>
/// use the opposite sign.
/// </summary>
public static class PlaneExtensions
{
    public static Vector3 NearestPointOnPlane(this Plane plane, Vector3 point)
    {
        Vector3 normal = plane.Normal;
        return point + normal * (-Vector3.Dot(normal, point - normal * plane.D) / Vector3.Dot(normal, normal));
    }

    public static float SqrDistance(this Plane plane, Vector3 point) => Vector3.DistanceSquared(point, plane.NearestPointOnPlane(point));
}
