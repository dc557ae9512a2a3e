using System.Numerics;

namespace Engine;

/// <summary>Where a ray or circle cast hits a collider.</summary>
public struct Hit
{
    public Collider collider;

    /// <summary>On the surface.</summary>
    public Vector2 point;

    /// <summary>The surface normal, towards the origin of the cast.</summary>
    public Vector2 normal;

    /// <summary>Distance travelled; 0 when the cast began touching or inside the collider.</summary>
    public float distance;
}
