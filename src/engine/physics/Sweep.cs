using System.Numerics;

namespace Engine;

/// <summary>A circle moving along a line; a ray when its radius is 0.</summary>
internal readonly struct Sweep
{
    // Longer than any arena, and short enough for float precision.
    private const float longest = 10_000;

    public readonly Vector2 origin;
    public readonly Vector2 direction;
    public readonly float radius;
    public readonly float length;

    public Vector2 end => origin + direction * length;

    /// <summary>Without a valid direction or length the circle does not move.</summary>
    public Sweep(Vector2 origin, float radius, Vector2 direction, float length)
    {
        this.origin = origin;
        this.radius = radius;
        float unit = direction.Length();
        if (!(unit > 0 && length > 0))
            return;
        this.direction = direction / unit;
        this.length = MathF.Min(length, longest);
    }
}
