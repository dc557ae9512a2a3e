namespace Engine;

/// <summary>An item that stores its index in a list of active ones, for removal without a search.</summary>
internal interface IListed
{
    /// <summary>The index, or -1 outside the list.</summary>
    int slot { get; set; }
}

internal static class Listing
{
    /// <summary>Adds the item; does nothing on a server, which draws nothing.</summary>
    public static void Enlist<T>(this List<T> list, T item)
        where T : IListed
    {
        if (Platform.graphics is null)
            return;
        item.slot = list.Count;
        list.Add(item);
    }

    /// <summary>Moves the last item to the free index.</summary>
    public static void Delist<T>(this List<T> list, T item)
        where T : IListed
    {
        if (item.slot < 0)
            return;
        var last = list[^1];
        list[item.slot] = last;
        last.slot = item.slot;
        list.RemoveAt(list.Count - 1);
        item.slot = -1;
    }
}
