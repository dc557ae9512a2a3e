/*
 * Checks the fixed-capacity containers of the engine: lists, slot arrays, ring buffers, reused
 * wrappers and index numbers. The tests fill a small container past its limit and then remove and
 * add again, because what happens to the surplus item and which place is used next differ from
 * type to type. The expected tuples are evaluated from left to right, so calls inside them depend
 * on their order.
 */
using System.Runtime.CompilerServices;

namespace Tests.Core;

public sealed class ContainerTests
{
    private static string Show(FiniteList<string> list) => string.Concat(Enumerable.Range(0, list.Count).Select(i => list[i]));

    [Test]
    public void AFiniteListDropsItemsBeyondItsCapacity()
    {
        var list = new FiniteList<string>(3);
        foreach (string item in new[] { "p", "q", "r", "s" })
            list.Add(item);
        Assert.That((Show(list), list.Full), Is.EqualTo(("pqr", true)));
        // Inserting into a full list pushes the last item out, here r.
        list.Insert("s", 1);
        Assert.That(Show(list), Is.EqualTo("psq"));
        list.Remove("p");
        list.Remove("z");
        // Indexes outside the items give null instead of an exception, and removing the absent z
        // changed nothing.
        Assert.That((Show(list), list[2], list[-1]), Is.EqualTo(("sq", (string?)null, (string?)null)));
        list.Insert("t", 0);
        // Index 3 lies beyond the capacity of the full list, so u is dropped.
        list.Insert("u", 3);
        list.Sort(static (left, right) => string.CompareOrdinal(left, right));
        Assert.That(Show(list), Is.EqualTo("qst"));
        // Truncate takes the number of items to drop, not to keep, and 5 of 3 empties the list.
        // The insertion at 2 then lands at index 0.
        list.Truncate(5);
        list.Insert("v", 2);
        Assert.That(Show(list), Is.EqualTo("v"));
        // CopyFrom adds behind v, and the capacity of 3 leaves no room for the last item.
        list.CopyFrom(["w", "x", "y"]);
        Assert.That((list.Count, list[0]), Is.EqualTo((3, "v")));
    }

    /// <summary>The lists of what players see are long, and last as long as the server.</summary>
    [Test]
    public void AFiniteListKeepsNothingThatWasRemovedInMemory()
    {
        var list = new FiniteList<object>(4);
        var removed = AddAndRemove(list);
        GC.Collect();
        Assert.That(removed.ConvertAll(static item => item.IsAlive), Is.All.False);
    }

    /// <summary>
    /// Without inlining, no local of this method can keep an item alive when the caller collects
    /// garbage.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> AddAndRemove(FiniteList<object> list)
    {
        for (int i = 0; i < list.MaxCapacity; i++)
            list.Add(new());
        List<WeakReference> items = [.. list.AsSpan().ToArray().Select(static item => new WeakReference(item))];
        // The four items leave by three ways: one here, one through Truncate and two through
        // Clear.
        list.RemoveAt(1);
        list.Truncate(1);
        list.Clear();
        return items;
    }

    [Test]
    public void SlotsAreReusedOnlyWhenNoLaterOneIsFree()
    {
        var slots = new InsertList<string>(4);
        slots.Add("p");
        slots.Add("q");
        slots.Remove("p");
        // The search goes on behind the last slot used and wraps round: 2 and 3 come before the
        // freed 0, and a full list gives -1.
        Assert.That(new[] { slots.Add("r"), slots.Add("s"), slots.Add("t"), slots.Add("u") }, Is.EqualTo([2, 3, 0, -1]));
        // Asking for slot 2 succeeds for r, which already sits there, and fails for x; neither
        // changes the count.
        Assert.That((slots.Add("r", 2), slots.Add("x", 2), slots.count), Is.EqualTo((true, false, 4)));
    }

    [Test]
    public void ARingBufferKeepsTheNewest()
    {
        var ring = new WrappedArray<int>(3, defaultValue: 9);
        Assert.That(ring.currentItem, Is.EqualTo(9));
        for (int i = 1; i <= 4; i++)
            ring.Add(i);
        // The fourth item wraps round to index 0 and overwrites the first.
        Assert.That((ring[0], ring[1], ring[2], ring.currentIndex), Is.EqualTo((4, 2, 3, 0)));
    }

    [Test]
    public void ARingBufferWaitsForAcknowledgement()
    {
        var ring = new AcknowledgedArray<string>(2, defaultValue: "none");
        Assert.That(new[] { ring.Add("a"), ring.Add("b"), ring.Add("c") }, Is.EqualTo([true, true, false]));
        // Acknowledging a, the oldest item waiting, frees the place that c was refused before.
        Assert.That(
            (ring.AcknowledgeLastItem(), ring.currentAcknowledgedItem, ring.Add("c"), ring.currentItem),
            Is.EqualTo((true, "a", true, "c"))
        );
    }

    private sealed class Row : ObjectWrapper<Row, string>
    {
        public int timesSet;

        protected override void OnSetItem() => timesSet++;
    }

    [Test]
    public void WrappersAreReused()
    {
        var list = new ObjectWrapperList<Row, string>(2);
        list.AddItem("a");
        list.AddItem("b");
        list.AddItem("c");
        Row first = list[0]!;
        list.RemoveItem("a");
        // The list was full when c came, so b is the one item left and moves down to index 0.
        Assert.That((list.count, list[0]!.item, list[1]), Is.EqualTo((1, "b", (Row?)null)));
        list.AddItem("d");
        // The wrapper released by a carries d now; OnSetItem has run once for each of the two.
        Assert.That((list[1], first.item, first.timesSet), Is.EqualTo((first, "d", 2)));

        var slots = new ObjectWrapperArray<Row, string>(2);
        slots.SetItem("a", 1);
        first = slots[1]!;
        slots.SetItem("b", 1);
        // Setting an occupied slot again keeps its wrapper, and a slot that was not set has none.
        Assert.That((slots[0], slots[1], first.item), Is.EqualTo(((Row?)null, first, "b")));
    }

    [Test]
    public void AnIndexIsUniqueUntilItIsReleased()
    {
        var provider = new UniqueIndexProvider(3);
        Assert.That(Enumerable.Range(0, 4).Select(_ => provider.GetNextIndex()), Is.EqualTo([0, 1, 2, -1]));
        provider.ReleaseIndex(1);
        provider.ReleaseIndex(0);
        // Released indexes come back in the order of their release, not by size.
        Assert.That((provider.GetNextIndex(), provider.GetNextIndex()), Is.EqualTo((1, 0)));
    }
}
