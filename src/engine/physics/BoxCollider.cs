/*
 * Turns a local size and offset into four corners, which the base class moves to world space when
 * they are next needed after a change.
 */
using System.Numerics;

namespace Engine;

/// <summary>A rectangle that rotates with its transform.</summary>
public sealed class BoxCollider() : Collider(hasInside: true)
{
    public Vector2 size
    {
        get => _size;
        set
        {
            _size = value;
            MarkMoved();
        }
    }
    public Vector2 offset
    {
        get => _offset;
        set
        {
            _offset = value;
            MarkMoved();
        }
    }

    [Authored]
    private Vector2 _size = Vector2.One;

    [Authored]
    private Vector2 _offset;

    private protected override void Place()
    {
        var corner = _size / 2;
        // Neighbours become sides, so the corners go round: size (2, 1) without offset gives (-1,
        // -0.5), (1, -0.5), (1, 0.5), (-1, 0.5).
        Place([_offset - corner, _offset + corner with { Y = -corner.Y }, _offset + corner, _offset + corner with { X = -corner.X }]);
    }
}
