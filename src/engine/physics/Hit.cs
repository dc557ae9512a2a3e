using System.Numerics;

namespace Engine;

/// <summary>Where a ray or a moving circle meets a collider.</summary>
public struct Hit
{
    public Collider collider;

    /// <summary>On the surface.</summary>
    public Vector2 point;

    /// <summary>Away from the surface, towards where the cast came from.</summary>
    public Vector2 normal;

    /// <summary>The way to there; 0 when the cast began touching it or inside of it.</summary>
    public float distance;
}
