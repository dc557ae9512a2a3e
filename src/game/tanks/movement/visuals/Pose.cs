using System.Numerics;

namespace Game;

/// <summary>Position and rotation in the previous frame, to measure movement.</summary>
internal readonly record struct Pose(Vector3 position, Quaternion rotation)
{
    public static Pose identity => new(default, Quaternion.Identity);

    public Pose(Transform transform)
        : this(transform.position, transform.rotation) { }

    /// <summary>Converts a world position to local space.</summary>
    public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point - position, Quaternion.Conjugate(rotation));

    /// <summary>Unsigned rotation around the vertical axis between the two poses, in degrees.</summary>
    public float GetAngle(Pose other)
    {
        var turn = Quaternion.Conjugate(rotation) * other.rotation;
        return float.RadiansToDegrees(2 * MathF.Atan2(MathF.Abs(turn.Z), MathF.Abs(turn.W)));
    }
}
