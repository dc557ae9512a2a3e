using System.Numerics;

namespace Engine;

/// <summary>A circle on its way along a line; a ray when it has no radius.</summary>
internal readonly struct Sweep
{
    // Far beyond every arena, and short enough to calculate with.
    private const float longest = 10_000;

    public readonly Vector2 origin;
    public readonly Vector2 direction;
    public readonly float radius;
    public readonly float length;

    public Vector2 end => origin + direction * length;

    /// <summary>Whatever is no direction or no length stays where it is.</summary>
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
