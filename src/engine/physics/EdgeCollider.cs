using System.Numerics;

namespace Engine;

/// <summary>A thin wall that stands in the way from both sides.</summary>
public sealed class EdgeCollider() : Collider(hasInside: false)
{
    /// <summary>Its points, from end to end. Set it anew to change it.</summary>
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
