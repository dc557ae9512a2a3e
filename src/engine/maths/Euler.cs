using System.Numerics;

namespace Engine;

/// <summary>Conversion between quaternions and Euler angles in degrees, applied about z, then x, then y.</summary>
public static class Euler
{
    public static Quaternion ToRotation(Vector3 degrees)
    {
        var radians = Vector3.DegreesToRadians(degrees);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    /// <summary>A turn about z alone, by degrees counter-clockwise.</summary>
    public static Quaternion AboutZ(float degrees) => ToRotation(new(0, 0, degrees));

    /// <summary>Turns the z axis to a direction, without roll about it.</summary>
    public static Quaternion LookAlong(Vector3 direction)
    {
        float level = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        return Quaternion.CreateFromYawPitchRoll(MathF.Atan2(direction.X, direction.Z), MathF.Atan2(-direction.Y, level), 0);
    }

    /// <summary>Turns the z axis to a direction, and the y axis as far as possible upwards.</summary>
    public static Quaternion LookAlong(Vector3 direction, Vector3 up)
    {
        Vector3 forward = Maths.Normalize(direction);
        Vector3 right = Maths.Normalize(Vector3.Cross(up, forward));
        if (right == Vector3.Zero)
            return LookAlong(direction); // up is no help, because it is parallel to the direction
        Vector3 above = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(
            new(right.X, right.Y, right.Z, 0, above.X, above.Y, above.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)
        );
    }

    /// <summary>Angles from 0 to 360 that give this rotation.</summary>
    public static Vector3 FromRotation(Quaternion rotation)
    {
        var x = rotation.X;
        var y = rotation.Y;
        var z = rotation.Z;
        var w = rotation.W;
        float sine = Math.Clamp(2 * (w * x - y * z), -1, 1);
        // Gimbal lock: y and z turn about the same axis, so z is 0.
        var radians =
            MathF.Abs(sine) > 0.999999f
                ? new Vector3(MathF.CopySign(MathF.PI / 2, sine), MathF.Atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z)), 0)
                : new Vector3(
                    MathF.Asin(sine),
                    MathF.Atan2(2 * (x * z + w * y), 1 - 2 * (x * x + y * y)),
                    MathF.Atan2(2 * (x * y + w * z), 1 - 2 * (x * x + z * z))
                );
        return new(Positive(radians.X), Positive(radians.Y), Positive(radians.Z));
    }

    private static float Positive(float radians)
    {
        float degrees = float.RadiansToDegrees(radians);
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
