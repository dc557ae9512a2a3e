using System.Numerics;

namespace Engine;

/// <summary>
/// A transform with a rectangle, anchored to that of its parent. The layout is computed lazily, when it is read, so it is
/// always up to date.
/// </summary>
public sealed class RectTransform : Transform
{
    /// <summary>The anchor of the lower left corner in the parent's rectangle, from 0 to 1; anchorMax is that of the upper right.</summary>
    [AuthoredProperty]
    public Vector2 anchorMin
    {
        get => _anchorMin;
        set
        {
            _anchorMin = value;
            Changed();
        }
    }

    [AuthoredProperty]
    public Vector2 anchorMax
    {
        get => _anchorMax;
        set
        {
            _anchorMax = value;
            Changed();
        }
    }

    /// <summary>Sets both anchors to one point, so that the rectangle does not stretch.</summary>
    [AuthoredProperty]
    public Vector2 anchor
    {
        get => _anchorMin;
        set
        {
            _anchorMin = value;
            _anchorMax = value;
            Changed();
        }
    }

    /// <summary>The point of the rectangle, from 0 to 1, that is placed at its position and about which it rotates.</summary>
    [AuthoredProperty]
    public Vector2 pivot
    {
        get => _pivot;
        set
        {
            _pivot = value;
            Changed();
        }
    }

    [AuthoredProperty]
    public Vector2 anchoredPosition
    {
        get
        {
            Clean();
            return _anchoredPosition;
        }
        set
        {
            _anchoredPosition = value;
            Changed();
        }
    }

    /// <summary>The size, minus the size of the area between the anchors.</summary>
    [AuthoredProperty]
    public Vector2 sizeDelta
    {
        get
        {
            Clean();
            return _sizeDelta;
        }
        set
        {
            if (_sizeDelta == value)
                return;
            _sizeDelta = value;
            Changed();
        }
    }

    /// <summary>The lower left corner relative to anchorMin. Setting it keeps the opposite corner.</summary>
    [AuthoredProperty]
    public Vector2 offsetMin
    {
        get => anchoredPosition - sizeDelta * _pivot;
        set
        {
            var step = value - offsetMin;
            _sizeDelta -= step;
            _anchoredPosition += step * (Vector2.One - _pivot);
            Changed();
        }
    }

    /// <summary>The upper right corner relative to anchorMax. Setting it keeps the opposite corner.</summary>
    [AuthoredProperty]
    public Vector2 offsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - _pivot);
        set
        {
            var step = value - offsetMax;
            _sizeDelta += step;
            _anchoredPosition += step * _pivot;
            Changed();
        }
    }

    /// <summary>The rectangle in local units, with the pivot at zero.</summary>
    public Rect rect
    {
        get
        {
            Clean();
            return Around(_size);
        }
    }

    /// <summary>
    /// The canvas whose root this is, or null. It fills the window wherever its parent stands, and one in the world has a matrix that
    /// leads to canvas units, too.
    /// </summary>
    internal Canvas? canvas { get; private set; }

    /// <summary>Fields that are derived from others, and so are never written.</summary>
    internal static readonly string[] shorthands = ["position", nameof(anchor), nameof(offsetMin), nameof(offsetMax)];

    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100, 100);
    private Vector2 _size;

    // The component that arranges the children or determines the size, such as a layout group.
    private IRectContent? _content;
    private bool _contentSought;
    private bool _contentChanged = true;
    private bool _arranging;
    private Vector2 _arrangedSize;

    /// <summary>Tells the parent's layout group that this child has changed its size, activity or order.</summary>
    internal void TellGroup() => (parent as RectTransform)?.ContentChanged();

    /// <summary>Invalidates the layout of this rectangle, because its content has changed.</summary>
    internal void ContentChanged(bool replaced = false)
    {
        if (replaced)
            _contentSought = false;
        if (_arranging || FindContent() is null)
            return;
        _contentChanged = true;
        TellGroup();
        Invalidate();
    }

    /// <summary>The size that a layout group above reserves for this rectangle.</summary>
    internal Vector2 wantedSize
    {
        get
        {
            Arrange(_sizeDelta);
            return _sizeDelta;
        }
    }

    /// <summary>Called by a layout group: places the pivot relative to the group's upper left corner.</summary>
    internal void PutByGroup(Vector2 place, Vector2 size)
    {
        var corner = new Vector2(0, 1);
        if (_anchorMin == corner && _anchorMax == corner && _anchoredPosition == place && _sizeDelta == size)
            return;
        _anchorMin = corner;
        _anchorMax = corner;
        _anchoredPosition = place;
        _sizeDelta = size;
        Invalidate();
    }

    internal void MoveTo(Vector3 local)
    {
        Clean();
        var step = local - localPosition;
        anchoredPosition = _anchoredPosition + step.AsVector2();
    }

    private protected override void Place()
    {
        var parent = this.parent as RectTransform;
        canvas = parent is null ? sceneObject.GetComponent<Canvas>() : null;
        if (canvas is { inWorld: false })
        {
            _size = Canvas.size;
            PutLocalPosition(new(_size * _pivot, 0));
            Arrange(_size);
            return;
        }
        var above = parent?.Around(parent._size) ?? default; // the parent's layout is up to date here
        var stretched = above.size * (_anchorMax - _anchorMin);
        Arrange(stretched + _sizeDelta);
        _size = stretched + _sizeDelta;
        PutLocalPosition(new(above.min + above.size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot) + _anchoredPosition, 0));
    }

    private protected override void CopyRect(Transform from)
    {
        var other = (RectTransform)from;
        _anchorMin = other._anchorMin;
        _anchorMax = other._anchorMax;
        _pivot = other._pivot;
        _anchoredPosition = other._anchoredPosition;
        _sizeDelta = other._sizeDelta;
    }

    private Rect Around(Vector2 size) => new(-_pivot.X * size.X, -_pivot.Y * size.Y, size.X, size.Y);

    private void Changed()
    {
        TellGroup();
        Invalidate();
    }

    private void Arrange(Vector2 size)
    {
        if (_arranging || FindContent() is not { } content || (!_contentChanged && size == _arrangedSize))
            return;
        _arranging = true;
        var wanted = content.Arrange(size);
        // A stretched axis keeps the size that the anchors give.
        if (_anchorMin.X == _anchorMax.X)
            _sizeDelta.X = size.X = wanted.X;
        if (_anchorMin.Y == _anchorMax.Y)
            _sizeDelta.Y = size.Y = wanted.Y;
        _arrangedSize = size;
        _contentChanged = _arranging = false;
    }

    private IRectContent? FindContent()
    {
        if (_contentSought)
            return _content;
        _contentSought = true;
        return _content = sceneObject.GetComponent<IRectContent>();
    }
}

/// <summary>Content that arranges a rectangle's children or determines its size.</summary>
internal interface IRectContent
{
    /// <summary>Arranges the content for this size, and returns the size that it needs.</summary>
    Vector2 Arrange(Vector2 size);
}
