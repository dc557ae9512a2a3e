using System.Numerics;

namespace Engine;

/// <summary>Covers its rectangle but for a hole, through which one sees and clicks what is below.</summary>
public sealed class DimWithHole : Graphic
{
    /// <summary>The place of the hole; while it is inactive there is none.</summary>
    public RectTransform? hole;

    /// <summary>Corner radius of the hole.</summary>
    public float corner;

    public override void Draw(IPainter painter)
    {
        var whole = rectTransform.rect;
        if (FindHole(whole) is not { } open)
        {
            Fill(painter, whole);
            return;
        }
        Fill(painter, new(whole.x, open.yMax, whole.width, whole.yMax - open.yMax));
        Fill(painter, new(whole.x, whole.y, whole.width, open.y - whole.y));
        Fill(painter, new(whole.x, open.y, open.x - whole.x, open.height));
        Fill(painter, new(open.xMax, open.y, whole.xMax - open.xMax, open.height));
        if (corner > 0)
            painter.DrawImage(RoundCorners.GetHole(corner), transform.worldMatrix, open, ImageMode.Sliced, 1, shownColor, null);
    }

    protected internal override bool IsHit(Vector2 point) => FindHole(rectTransform.rect) is not { } open || !open.Contains(point);

    private void Fill(IPainter painter, Rect rect)
    {
        if (rect is { width: > 0, height: > 0 })
            painter.DrawImage(null, transform.worldMatrix, rect, ImageMode.Simple, 1, shownColor, null);
    }

    /// <summary>The part of the hole that lies on the dim, in local units.</summary>
    private Rect? FindHole(Rect whole)
    {
        if (hole == null || !hole.sceneObject.activeInHierarchy)
            return null;
        var rect = hole.rect;
        var min = Vector2.Max(ToLocal(rect.min), whole.min);
        var size = Vector2.Min(ToLocal(rect.max), whole.max) - min;
        return size is { X: > 0, Y: > 0 } ? new(min.X, min.Y, size.X, size.Y) : null;
    }

    private Vector2 ToLocal(Vector2 point) => transform.ToLocal(hole!.ToWorld(new(point, 0))).AsVector2();
}
