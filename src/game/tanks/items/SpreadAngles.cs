using System.Numerics;

namespace Game;

/// <summary>Distributes a number of shots evenly over an angle in degrees. On a full circle, the first and last do not overlap.</summary>
public readonly struct SpreadAngles
{
    private const float circle = 360;

    private readonly float _start;
    private readonly float _step;

    public SpreadAngles(int count, float angle)
    {
        if (count <= 1)
            return;
        bool isFull = angle > circle || Maths.Approximately(angle, circle);
        _start = -angle / 2;
        _step = angle / (isFull ? count : count - 1);
    }

    /// <summary>Offset in degrees, counter-clockwise.</summary>
    public float this[int index] => _start + _step * index;
}

public static class DirectionExtensions
{
    /// <summary>Rotates the direction counter-clockwise.</summary>
    public static Vector2 OffsetDirection(this Vector2 direction, float degrees)
    {
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new(direction.X * cosine - direction.Y * sine, direction.X * sine + direction.Y * cosine);
    }

    /// <summary>The rotation whose up axis has this direction.</summary>
    public static Quaternion ToRotation(this Vector2 direction) => Euler.AboutZ(direction.GetAngle());

    /// <summary>Degrees between two directions, from 0 to 180.</summary>
    public static float GetAngleTo(this Vector2 direction, Vector2 other) =>
        MathF.Abs(float.RadiansToDegrees(MathF.Atan2(Vector2.Dot(direction.Perpendicular(), other), Vector2.Dot(direction, other))));

    /// <summary>Degrees from the y axis, counter-clockwise, from -180 to 180.</summary>
    public static float GetAngle(this Vector2 direction) => float.RadiansToDegrees(MathF.Atan2(-direction.X, direction.Y));
}
