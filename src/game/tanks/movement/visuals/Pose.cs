using System.Numerics;

namespace Game;

/// <summary>Where something stood a frame ago, to see how it moved since.</summary>
internal readonly record struct Pose(Vector3 position, Quaternion rotation)
{
    public static Pose identity => new(default, Quaternion.Identity);

    public Pose(Transform transform)
        : this(transform.position, transform.rotation) { }

    /// <summary>A point of the world, as seen from here.</summary>
    public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point - position, Quaternion.Conjugate(rotation));

    /// <summary>Degrees by which the other one is turned about the upright axis, without a side.</summary>
    public float GetAngle(Pose other)
    {
        var turn = Quaternion.Conjugate(rotation) * other.rotation;
        return MathF.Atan2(MathF.Abs(turn.Z), MathF.Abs(turn.W)) * 2 * (180 / MathF.PI);
    }
}
