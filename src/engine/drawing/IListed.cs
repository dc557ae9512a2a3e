namespace Engine;

/// <summary>Something that knows its place in a list of the active ones, so that it leaves the list without a search.</summary>
internal interface IListed
{
    /// <summary>-1 outside the list.</summary>
    int slot { get; set; }
}

internal static class Listing
{
    /// <summary>Only for a window: a server draws nothing, and lists nothing.</summary>
    public static void Enlist<T>(this List<T> list, T item)
        where T : IListed
    {
        if (Platform.graphics is null)
            return;
        item.slot = list.Count;
        list.Add(item);
    }

    /// <summary>The last one takes its place.</summary>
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
