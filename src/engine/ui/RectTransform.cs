using System.Numerics;

namespace Engine;

/// <summary>
/// A transform with a rectangle, laid out against that of its parent. Rectangle and pose are computed when they are
/// read, so they are right in the statement after a change.
/// </summary>
public sealed class RectTransform : Transform
{
    /// <summary>Shares of the parent's rectangle that the lower left and the upper right corner keep to.</summary>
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

    /// <summary>Both anchors in one: the rectangle keeps its size.</summary>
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

    /// <summary>The point of the rectangle, in shares of its size, that its position means.</summary>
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

    /// <summary>The size, less that of the parent's part between the anchors.</summary>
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

    /// <summary>From the lower anchors to the lower left corner; the opposite corner stays.</summary>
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

    /// <summary>From the upper anchors to the upper right corner; the opposite corner stays.</summary>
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

    /// <summary>The rectangle in its own units, with the pivot at zero.</summary>
    public Rect rect
    {
        get
        {
            Clean();
            return Around(_size);
        }
    }

    /// <summary>Other words for what the remaining fields say.</summary>
    internal static readonly string[] shorthands = ["position", nameof(anchor), nameof(offsetMin), nameof(offsetMax)];

    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100, 100);
    private Vector2 _size;

    // What arranges the children or knows the size, such as a layout group.
    private IRectContent? _content;
    private bool _contentSought;
    private bool _contentChanged = true;
    private bool _arranging;
    private Vector2 _arrangedSize;

    /// <summary>Size, activity, order or number of a group's children changed.</summary>
    internal void TellGroup() => (parent as RectTransform)?.ContentChanged();

    /// <summary>What this rectangle holds may want another size or other places.</summary>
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

    /// <summary>The size that a group above gives this rectangle room for.</summary>
    internal Vector2 wantedSize
    {
        get
        {
            Arrange(_sizeDelta);
            return _sizeDelta;
        }
    }

    /// <summary>Where a group wants this rectangle: its pivot from the group's upper left corner.</summary>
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
        anchoredPosition = _anchoredPosition + new Vector2(step.X, step.Y);
    }

    private protected override void Place()
    {
        var parent = this.parent as RectTransform;
        if (parent is null && sceneObject.GetComponent<Canvas>() is not null)
        {
            _size = Canvas.size;
            PutLocalPosition(new(_size * _pivot, 0));
            Arrange(_size);
            return;
        }
        var above = parent?.Around(parent._size) ?? default; // the parent is clean by now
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
        // Where the anchors stretch the rectangle, the parent has the last word.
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

/// <summary>Places what lies in a rectangle, or knows how large it must be.</summary>
internal interface IRectContent
{
    /// <summary>Arranges everything for a rectangle of this size and returns the size that it wants instead, or the same.</summary>
    Vector2 Arrange(Vector2 size);
}
