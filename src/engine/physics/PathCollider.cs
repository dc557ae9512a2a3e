using System.Numerics;

namespace Engine;

/// <summary>The base of colliders that are a line of points.</summary>
public abstract class PathCollider : Collider
{
    /// <summary>Assign a new array to change it.</summary>
    public Vector2[] path
    {
        get => _path;
        set
        {
            _path = value;
            MarkMoved();
        }
    }

    [Authored]
    private Vector2[] _path = [];

    private protected PathCollider(bool hasInside)
        : base(hasInside) { }

    private protected override void Place() => Place(_path);
}

/// <summary>A thin wall along a line of points, which blocks from both sides.</summary>
public sealed class EdgeCollider() : PathCollider(hasInside: false);

/// <summary>A polygon, which may be concave or joined to its holes.</summary>
public sealed class PolygonCollider() : PathCollider(hasInside: true);
