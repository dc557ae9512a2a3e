using System.Numerics;

namespace Utilities;

/// <summary>A smooth path: between two points run two arcs that meet in a joint with a common tangent. The game does not use it.</summary>
public abstract class ArcSplinePath<T> : Path<T>
    where T : ArcSplinePathPoint<T>, new();

/// <summary>A smooth path whose new points take the direction of the place where they are inserted.</summary>
public sealed class ArcSplinePath : ArcSplinePath<ArcSplinePathPoint>
{
    protected override void ConfigureAddedPoint(ArcSplinePathPoint point, int index)
    {
        if (index > 0 && this[index] is { } next)
        {
            Vector3 tangent = next.GetInfoAtDistance(next.GetNearestDistance(point.position)).tangent;
            point.SetTangent(tangent, refreshPath: false, registerUndo: false);
        }
        else if (this[index > 0 ? points - 1 : 0] is { } neighbour)
            point.SetRotation(neighbour.rotation, refreshPath: false, registerUndo: false);
    }
}

/// <summary>A point of a smooth path, as in {position=(4, 0) rotation=(0, 90, 0)}.</summary>
public sealed class ArcSplinePathPoint : ArcSplinePathPoint<ArcSplinePathPoint>;

/// <summary>A place on a smooth path. The normal lies in the plane of the arc.</summary>
public record struct PointInfo(Vector3 position, Vector3 normal, Vector3 tangent);

public class ArcSplinePathBehaviour : PathBehaviour<ArcSplinePath, ArcSplinePathPoint>;
