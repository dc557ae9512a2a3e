using System.Numerics;

namespace Game;

/// <summary>A ball that rays can hit. Nothing in an arena collides with it.</summary>
public sealed class SphereCollider : Component
{
    public float radius = 0.5f;

    /// <summary>Whether the ray hits it, while it is enabled.</summary>
    public bool Raycast(Ray ray, float longestWay)
    {
        if (!isActive)
            return false;
        Vector3 toCenter = transform.position - ray.origin;
        float size = radius * transform.scale.X;
        float way = Vector3.Dot(toCenter, ray.direction);
        float missedBy = toCenter.LengthSquared() - way * way;
        return way >= 0 && way <= longestWay && missedBy <= size * size;
    }
}
