using System.Numerics;

namespace Engine;

/// <summary>A thin wall along a line of points, which blocks from both sides.</summary>
public sealed class EdgeCollider() : Collider(hasInside: false)
{
    /// <summary>The points from end to end. Assign a new array to change it.</summary>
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

    private protected override void Place() => Place(_path);
}
