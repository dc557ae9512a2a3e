using System.Numerics;

namespace Game;

/// <summary>Finds the point on the arena floor under a screen position.</summary>
public static class FloorRaycast
{
    /// <param name="screenPosition">In pixels, from the lower left corner.</param>
    /// <returns>Null when the ray does not hit the floor.</returns>
    public static Vector2? Find(Camera camera, Vector2 screenPosition)
    {
        var ray = camera.Ray(screenPosition / Input.screenSize);
        float distance = -ray.origin.Z / ray.direction.Z;
        if (distance is not (> 0 and < float.PositiveInfinity))
            return null;
        var hit = ray.origin + ray.direction * distance;
        return hit.AsVector2();
    }
}
