using System.Numerics;

namespace Utilities;

/// <summary>Which coordinate of a path's points stays 0, so that the path lies in a plane.</summary>
public enum PathConstraints
{
    None,
    X,
    Y,
    Z,
}

internal static class PathConstraintsExtensions
{
    public static Vector3 Flatten(this PathConstraints constraints, Vector3 value) =>
        constraints switch
        {
            PathConstraints.X => value with { X = 0 },
            PathConstraints.Y => value with { Y = 0 },
            PathConstraints.Z => value with { Z = 0 },
            _ => value,
        };

    /// <summary>The normal of the plane in which the path lies.</summary>
    public static Vector3 GetNormal(this PathConstraints constraints, Vector3 withoutConstraint) =>
        constraints switch
        {
            PathConstraints.X => Vector3.UnitX,
            PathConstraints.Y => Vector3.UnitY,
            PathConstraints.Z => Vector3.UnitZ,
            _ => withoutConstraint,
        };
}
