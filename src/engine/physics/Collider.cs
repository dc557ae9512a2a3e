using System.Numerics;

namespace Engine;

/// <summary>A 2D shape that physics queries and triggers find, such as a hitbox or a wall. It follows its transform.</summary>
public abstract class Collider : Component
{
    /// <summary>A trigger raises OnColliderEnter and OnColliderExit, and is found only by queries that ask for triggers.</summary>
    public bool isTrigger
    {
        get => _isTrigger;
        set
        {
            if (_isTrigger == value)
                return;
            _isTrigger = value;
            if (slot < 0)
                return;
            if (value)
                Triggers.Add(this);
            else
                Triggers.Remove(this);
        }
    }

    /// <summary>The bounding box in the world, also while inactive.</summary>
    public (Vector2 min, Vector2 max) bounds
    {
        get
        {
            if (!_isPlaced)
                Place();
            return _bounds;
        }
    }

    internal Shape shape
    {
        get
        {
            if (!_isPlaced)
                Place();
            return new(_points, _radius, _hasInside);
        }
    }

    /// <summary>Its index in the grid; -1 while inactive.</summary>
    internal int slot = -1;

    /// <summary>It has moved since it was last placed in the grid.</summary>
    internal bool awaitsGrid;

    /// <summary>Counts how often it became active.</summary>
    internal int activation;
    internal Collider? nextOnTransform;

    [Authored]
    private bool _isTrigger;

    private readonly bool _hasInside;
    private Vector2[] _points = [];
    private float _radius;
    private (Vector2, Vector2) _bounds;
    private bool _isPlaced;

    private protected Collider(bool hasInside) => _hasInside = hasInside;

    protected internal override void OnCreate()
    {
        nextOnTransform = transform.collider;
        transform.collider = this;
        _isPlaced = false; // changes of the transform were not tracked until now
    }

    protected internal override void OnRemove()
    {
        ref var link = ref transform.collider;
        while (!ReferenceEquals(link, this))
            link = ref link!.nextOnTransform;
        link = nextOnTransform;
    }

    /// <summary>Its transform or shape has changed.</summary>
    internal void MarkMoved()
    {
        _isPlaced = false;
        if (slot >= 0)
            ColliderGrid.Await(this);
    }

    /// <summary>Computes the shape in world space.</summary>
    private protected abstract void Place();

    private protected void Place(ReadOnlySpan<Vector2> outline, float radius = 0)
    {
        ref readonly var world = ref transform.worldMatrix;
        if (_points.Length != outline.Length)
            _points = new Vector2[outline.Length];
        for (int i = 0; i < outline.Length; i++)
        {
            var point = outline[i];
            _points[i] = new(point.X * world.M11 + point.Y * world.M21 + world.M41, point.X * world.M12 + point.Y * world.M22 + world.M42);
        }
        _radius = radius;
        _isPlaced = true;

        Vector2 min,
            max;
        min = max = _points.Length > 0 ? _points[0] : new(world.M41, world.M42);
        foreach (var point in _points)
        {
            min = Vector2.Min(min, point);
            max = Vector2.Max(max, point);
        }
        _bounds = (min - new Vector2(radius), max + new Vector2(radius));
    }
}
