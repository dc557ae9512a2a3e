using System.Numerics;

namespace Engine;

/// <summary>Places its children in a row or a column, in their order. Hidden ones take no room.</summary>
public class LayoutGroup : Component, IRectContent
{
    public bool vertical;

    /// <summary>The group takes the size of its children.</summary>
    public bool fit;
    public float spacing;
    public float padding;

    /// <summary>Where children stand across the row or column: 0 at its top or left, 1 at its bottom or right.</summary>
    public float alignment = 0.5f;

    /// <summary>To be called after writing to the fields above.</summary>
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

    /// <summary>What the children need along the row or column, and across it.</summary>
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
