using System.Numerics;

namespace Engine;

/// <summary>A polygon, which may be concave or joined to its holes.</summary>
public sealed class PolygonCollider() : Collider(hasInside: true)
{
    /// <summary>The corners. Assign a new array to change it.</summary>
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
