using System.Numerics;

namespace Engine;

/// <summary>The inside of an outline, which may be hollow or joined to holes.</summary>
public sealed class PolygonCollider() : Collider(hasInside: true)
{
    /// <summary>Its corners. Set it anew to change it.</summary>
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
