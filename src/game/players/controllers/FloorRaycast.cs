using System.Numerics;

namespace Game;

/// <summary>Where a place on the screen meets the floor of the arena.</summary>
public static class FloorRaycast
{
    /// <param name="screenPosition">In pixels, from the lower left corner.</param>
    /// <returns>None when that place shows no floor.</returns>
    public static Vector2? Find(Camera camera, Vector2 screenPosition)
    {
        var ray = camera.Ray(screenPosition / Input.screenSize);
        float distance = -ray.origin.Z / ray.direction.Z;
        if (distance is not (> 0 and < float.PositiveInfinity))
            return null;
        var hit = ray.origin + ray.direction * distance;
        return new(hit.X, hit.Y);
    }
}
