using System.Numerics;

namespace Engine;

/// <summary>Arranges its children in a row or a column. Inactive ones take no space.</summary>
public class LayoutGroup : Component, IRectContent
{
    public bool vertical;

    /// <summary>The group takes the size of its children.</summary>
    public bool fit;
    public float spacing;
    public float padding;

    /// <summary>Alignment across the row or column: 0 is top or left, 1 bottom or right.</summary>
    public float alignment = 0.5f;

    /// <summary>Call this after writing to the fields above.</summary>
    public void Changed() => (transform as RectTransform)?.ContentChanged(replaced: true);

    protected internal override void OnCreate() => Changed();

    Vector2 IRectContent.Arrange(Vector2 size)
    {
        var room = GetRoom();
        float across = fit ? room.Y : Across(size) - 2 * padding;
        float along = padding;
        for (int i = 0; i < transform.childCount; i++)
        {
            if (GetShown(i) is not { } child)
                continue;
            var wanted = child.wantedSize;
            float aside = padding + (across - Across(wanted)) * alignment;
            var corner = vertical ? new Vector2(aside, -along) : new Vector2(along, -aside);
            child.PutByGroup(corner + wanted * (child.pivot - Vector2.UnitY), wanted);
            along += Along(wanted) + spacing;
        }
        if (!fit)
            return size;
        room += new Vector2(2 * padding);
        return vertical ? new(room.Y, room.X) : room;
    }

    /// <summary>The total size of the children along the row or column, and the largest across it.</summary>
    private Vector2 GetRoom()
    {
        float along = 0,
            across = 0;
        int count = 0;
        for (int i = 0; i < transform.childCount; i++)
        {
            if (GetShown(i) is not { } child)
                continue;
            var wanted = child.wantedSize;
            along += Along(wanted);
            across = MathF.Max(across, Across(wanted));
            count++;
        }
        return new(along + spacing * Math.Max(0, count - 1), across);
    }

    private RectTransform? GetShown(int index) =>
        transform.GetChild(index) is RectTransform { sceneObject: { activeSelf: true, destroyed: false } } child ? child : null;

    private float Along(Vector2 size) => vertical ? size.Y : size.X;

    private float Across(Vector2 size) => vertical ? size.X : size.Y;
}
