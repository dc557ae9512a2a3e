/*
 * Gives the base class a single point with a radius, recomputed when bounds or shape are next read
 * after a change.
 */
using System.Numerics;

namespace Engine;

/// <summary>A circle. With a non-uniform scale it stays round and takes the larger one.</summary>
public sealed class CircleCollider() : Collider(hasInside: false)
{
    public float radius
    {
        get => _radius;
        set
        {
            _radius = value;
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
    private float _radius = 0.5f;

    [Authored]
    private Vector2 _offset;

    private protected override void Place()
    {
        ref readonly var world = ref transform.worldMatrix;
        // The lengths of these rows are the scales of the x and y axes. Comparing squares leaves
        // one root to take: scales 2 and 3 turn radius 0.5 into 1.5.
        float across = new Vector3(world.M11, world.M12, world.M13).LengthSquared(),
            along = new Vector3(world.M21, world.M22, world.M23).LengthSquared();
        Place([_offset], _radius * MathF.Sqrt(MathF.Max(across, along)));
    }
}
