using System.Numerics;

namespace Game.UI;

/// <summary>
/// Lays out copies of a template in a parent, in a column or a row. They have the size of the template, or less if they
/// would not fit. The pivots decide to which edge of the parent they are aligned.
/// </summary>
public static class LayoutHelper
{
    public static T[] LayoutElementsInParentVertical<T>(T template, RectTransform parent, int count, bool useAnchoredPosition)
        where T : Component
    {
        var original = (RectTransform)template.transform;
        var room = parent.rect.size;
        var pivot = original.pivot;
        var size = new Vector2(room.X, MathF.Min(room.Y / count, original.sizeDelta.Y));
        var start = (pivot - parent.pivot) * room + new Vector2(0, (count - 1) * (1 - pivot.Y) * size.Y);
        return Layout(template, parent, count, start, new(0, -size.Y), size, useAnchoredPosition);
    }

    public static T[] LayoutElementsInParentHorizontal<T>(T template, RectTransform parent, int count, bool useAnchoredPosition)
        where T : Component
    {
        var original = (RectTransform)template.transform;
        var room = parent.rect.size;
        var pivot = original.pivot;
        var size = new Vector2(MathF.Min(room.X / count, original.sizeDelta.X), room.Y);
        var start = (pivot - parent.pivot) * room - new Vector2((count - 1) * pivot.X * size.X, 0);
        return Layout(template, parent, count, start, new(size.X, 0), size, useAnchoredPosition);
    }

    private static T[] Layout<T>(
        T template,
        RectTransform parent,
        int count,
        Vector2 start,
        Vector2 step,
        Vector2 size,
        bool useAnchoredPosition
    )
        where T : Component
    {
        var copies = new T[Math.Max(0, count)];
        for (int i = 0; i < copies.Length; i++)
        {
            copies[i] = SceneObject.Copy(template, parent);
            var place = (RectTransform)copies[i].transform;
            place.localScale = Vector3.One;
            place.sizeDelta = size;
            if (useAnchoredPosition)
                place.anchoredPosition = start + i * step;
            else
                place.localPosition = new(start + i * step, 0);
        }
        return copies;
    }
}
