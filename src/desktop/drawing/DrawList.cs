using System.Numerics;

namespace Desktop;

/// <summary>
/// The passes of one queue, in the order in which they are drawn. A tank behind a wall shows as an outline: the silhouette pass first
/// clears the framebuffer's alpha inside, and the outline is then drawn only where alpha is left.
/// </summary>
internal enum DrawStep : byte
{
    HiddenSilhouette,
    HiddenOutline,
    Outline,
    Body,
}

/// <summary>One draw call: a part of a mesh with its world matrix, or a group of quads.</summary>
internal struct DrawItem
{
    public const int allParts = -1;

    public Matrix4x4 world;
    public Mesh? mesh;
    public QuadBuffer.Group? quads;
    public Material material;

    /// <summary>The material into whose paints this one fades; null for none.</summary>
    public Material? endMaterial;

    /// <summary>How far the fade to <see cref="endMaterial"/> has got, from 0 to 1.</summary>
    public float share;
    public float alpha;
    public PropertyBlock? ofRenderer;
    public PropertyBlock? ofMaterial;
    public int part;
    public DrawStep step;
}

/// <summary>The draw calls of one view, sorted for few state changes and correct transparency. Its arrays are reused.</summary>
internal sealed class DrawList
{
    private const int firstSeeThroughQueue = 3000;

    private DrawItem[] _items = new DrawItem[256];
    private ulong[] _keys = new ulong[256];
    private int[] _order = new int[256];

    public int count { get; private set; }

    /// <summary>The items in drawing order, once <see cref="Sort"/> was called.</summary>
    public ref DrawItem this[int place] => ref _items[_order[place]];

    public void Clear() => count = 0;

    public ref DrawItem Add(Material material, int sortingOrder, float distance, DrawStep step = DrawStep.Body)
    {
        if (count == _items.Length)
            Grow();
        _keys[count] = KeyOf(material, sortingOrder, distance, step);
        _order[count] = count;
        ref var item = ref _items[count++];
        item = new()
        {
            material = material,
            step = step,
            alpha = 1,
        };
        return ref item;
    }

    public void Sort() => Array.Sort(_keys, _order, 0, count);

    /// <summary>
    /// Sorts by queue, then by step, then by the renderer's sorting order. Opaque items follow by material, to save state changes, and
    /// transparent ones from far to near. What lies in one plane has the same order at every start of the program.
    /// </summary>
    private static ulong KeyOf(Material material, int sortingOrder, float distance, DrawStep step)
    {
        ulong key =
            (ulong)Math.Clamp(material.queue, 0, 4095) << 52 | (ulong)step << 50 | (ulong)Math.Clamp(sortingOrder + 128, 0, 255) << 42;
        uint far = (uint)Math.Clamp(distance * 64, 0, 0xFFFF);
        uint number = (uint)material.number & 0xFFFFFF;
        return material.queue >= firstSeeThroughQueue ? key | (ulong)(0xFFFF - far) << 24 | number : key | (ulong)number << 16 | far;
    }

    private void Grow()
    {
        Array.Resize(ref _items, count * 2);
        Array.Resize(ref _keys, count * 2);
        Array.Resize(ref _order, count * 2);
    }
}
