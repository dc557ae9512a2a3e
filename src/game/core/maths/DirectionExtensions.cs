using System.Numerics;

namespace Utilities;

/// <summary>Directions on the floor, as vectors and as angles: in degrees, counter-clockwise from the y axis.</summary>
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
