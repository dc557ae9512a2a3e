using System.Numerics;

namespace Engine;

/// <summary>
/// Scrolls content that is larger than the view: by dragging, flinging and with the wheel. The view's object usually has a
/// Mask.
/// </summary>
public class ScrollView : Component, IDrag, IScroll
{
    private const float wheelStep = 60;
    private const float leastVelocity = 1;
    private const float returnRate = 12; // how fast content that was pulled too far springs back
    private const float velocityRate = 10; // how much the last moments of a drag count for the fling

    public RectTransform content = null!;

    /// <summary>Scrolls vertically instead of horizontally.</summary>
    public bool vertical;

    /// <summary>The content springs back when it was pulled past its end.</summary>
    public bool bounded = true;

    /// <summary>Content that fits into the view stands in its middle, not at its left end.</summary>
    public bool centered;

    /// <summary>The fraction of the velocity that is left after a second.</summary>
    public float decelerationRate = 0.135f;

    /// <summary>Canvas units a second.</summary>
    public Vector2 velocity { get; set; }
    public bool isDragged { get; private set; }

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>0 shows the left end of the content, 1 the right one.</summary>
    public float horizontalNormalizedPosition
    {
        get
        {
            var (first, last) = GetWay();
            return first.X - last.X > 0 ? Math.Clamp((first.X - content.localPosition.X) / (first.X - last.X), 0, 1) : 0;
        }
        set
        {
            var (first, last) = GetWay();
            velocity = default;
            content.localPosition = content.localPosition with { X = first.X + (last.X - first.X) * value };
        }
    }

    private Vector2 position => content.localPosition.AsVector2();

    private Vector2 _grip;
    private Vector2 _lastPosition;

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        velocity = default;
        isDragged = true;
        _lastPosition = position;
        _grip = ToView(pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        var at = ToView(pointer);
        var step = OnAxis(at - _grip);
        _grip = at;
        // Past its end the content follows at half the speed.
        if (bounded && Vector2.Dot(GetExcess(), step) > 0)
            step /= 2;
        Move(step);
    }

    public virtual void OnEndDrag(PointerEvent pointer) => isDragged = false;

    public virtual void OnScroll(PointerEvent pointer)
    {
        velocity = default;
        float notches = pointer.scroll.X != 0 ? pointer.scroll.X : pointer.scroll.Y;
        Move(OnAxis(vertical ? new(0, -notches * wheelStep) : new(notches * wheelStep, 0)));
        if (bounded)
            Move(-GetExcess());
    }

    protected internal override void OnLateUpdate()
    {
        float time = Time.unscaledDeltaTime;
        if (isDragged)
            Measure(time);
        else
        {
            Glide(time);
            if (bounded)
                Return(time);
        }
        _lastPosition = position;
    }

    private void Measure(float time)
    {
        if (time > 0)
            velocity = Vector2.Lerp(velocity, (position - _lastPosition) / time, MathF.Min(1, velocityRate * time));
    }

    private void Glide(float time)
    {
        if (velocity == default)
            return;
        velocity *= MathF.Pow(decelerationRate, time);
        if (velocity.Length() < leastVelocity)
            velocity = default;
        Move(velocity * time);
    }

    private void Return(float time)
    {
        var excess = GetExcess();
        if (excess == default)
            return;
        velocity *= MathF.Max(0, 1 - returnRate * time);
        Move(excess.Length() < 0.1f ? -excess : -excess * MathF.Min(1, returnRate * time));
    }

    private void Move(Vector2 step)
    {
        if (step != default)
            content.localPosition += new Vector3(step, 0);
    }

    private Vector2 OnAxis(Vector2 step) => vertical ? step with { X = 0 } : step with { Y = 0 };

    private Vector2 ToView(PointerEvent pointer)
    {
        var local = transform.ToLocal(new(pointer.position, 0));
        return local.AsVector2();
    }

    /// <summary>How far the content is past its end.</summary>
    private Vector2 GetExcess()
    {
        var (first, last) = GetWay();
        return OnAxis(position - Vector2.Clamp(position, Vector2.Min(first, last), Vector2.Max(first, last)));
    }

    /// <summary>The content's position at the start and at the end of scrolling; equal when it fits the view.</summary>
    private (Vector2 first, Vector2 last) GetWay()
    {
        Rect view = rectTransform.rect,
            inside = content.rect;
        var scale = content.localScale.AsVector2();
        var first = new Vector2(view.x - inside.x * scale.X, view.yMax - inside.yMax * scale.Y);
        var room = Vector2.Max(default, inside.size * scale - view.size);
        if (centered && room.X == 0)
            first.X = view.center.X - inside.center.X * scale.X;
        return (first, first + new Vector2(-room.X, room.Y));
    }
}
