/*
 * Checks the order in which ObjectRecycler hands out, takes back and recycles objects. Shot
 * numbers its instances and writes down its callbacks, so a test can tell which object came and
 * what happened to it, while GetActive lists the active ones from oldest to newest. Marker does
 * neither, because it serves the test that counts allocated bytes.
 */
namespace Tests.Core;

public sealed class PoolTests : EngineTest
{
    private sealed class Shot : RecycleableObject<Shot>
    {
        /// <summary>
        /// Shared by the tests, hence set back before each of them; otherwise the expected numbers
        /// would depend on the order of the tests.
        /// </summary>
        private static int _made;

        public readonly int number = ++_made;
        public string story = "";

        public static void CountAnew() => _made = 0;

        public override void OnAdd() => story += "made ";

        public override void OnActivate() => story += "out ";

        public override void OnDeactivate() => story += "back ";

        public override string ToString() => number.ToString();
    }

    [SetUp]
    public void CountAnew() => Shot.CountAnew();

    private static IEnumerable<int> GetActive(Recycler<Shot> pool)
    {
        for (var node = pool.firstActiveNode; node != null; node = node.Next)
            yield return node.Value.number;
    }

    [Test]
    public void TheLongestIdleObjectIsReusedFirst()
    {
        var pool = new ObjectRecycler<Shot>(preloadCount: 2);
        // Two objects were made in advance and come out in the order they were made; the third is
        // made on demand.
        Shot first = pool.ActivateObject(),
            second = pool.ActivateObject(),
            third = pool.ActivateObject();
        Assert.That((first.number, second.number, third.number), Is.EqualTo((1, 2, 3)));
        pool.DeactivateObject(second);
        pool.DeactivateObject(first);
        // The second return is ignored, as the single "back" in the story shows. The foreign pool
        // on the next line likewise leaves the third object active here.
        pool.DeactivateObject(first);
        new ObjectRecycler<Shot>().DeactivateObject(third);
        Assert.That(pool.ActivateObject(), Is.SameAs(second));
        Assert.That(GetActive(pool), Is.EqualTo([3, 2]));
        Assert.That((first.story, second.story), Is.EqualTo(("made out back ", "made out back out ")));
    }

    [Test]
    public void AFullPoolRecyclesItsOldestActiveObject()
    {
        var pool = new ObjectRecycler<Shot>(0, maxObjects: 2);
        var first = pool.ActivateObject();
        pool.ActivateObject();
        // At the limit of 2 the oldest active object is taken back and sent out again, so both
        // callbacks run, and it becomes the newest.
        Assert.That(pool.ActivateObject(), Is.SameAs(first));
        Assert.That(first.story, Is.EqualTo("made out back out "));
        Assert.That(GetActive(pool), Is.EqualTo([2, 1]));
    }

    [Test]
    public void AnObjectCanBeActivatedBehindAnother()
    {
        var pool = new ObjectRecycler<Shot>(0, maxObjects: 3);
        var first = pool.ActivateObject();
        pool.ActivateObject();
        pool.ActivateObject(first.node);
        Assert.That(GetActive(pool), Is.EqualTo([1, 3, 2]));
        // A node that is not in the pool's active list gives null and changes nothing, though it
        // holds an active object.
        Assert.That(pool.ActivateObject(new LinkedListNode<Shot>(first)), Is.Null);

        // The full pool recycles the very object behind which the new one should be.
        Assert.That(pool.ActivateObject(first.node), Is.SameAs(first));
        // The object leaves the list while it is the anchor for its own new place, yet the order
        // stays the same.
        Assert.That(GetActive(pool), Is.EqualTo([1, 3, 2]));
    }

    [Test]
    public void IterationAllowsObjectsToBeDeactivated()
    {
        var pool = new ObjectRecycler<Shot>();
        Shot[] shots = [.. Enumerable.Range(0, 6).Select(_ => pool.ActivateObject())];
        var visited = new List<int>();
        pool.PerformActionOnActiveElements(shot =>
        {
            visited.Add(shot.number);
            if (shot.number != 2)
                return;
            // The loop has to find its way on although the current node and the two behind it are
            // gone: 3 and 4 are skipped, and 5 comes next.
            foreach (int gone in new[] { 0, 1, 2, 3 }) // the current object and its neighbours
                pool.DeactivateObject(shots[gone]);
        });
        Assert.That(visited, Is.EqualTo([1, 2, 5, 6]));

        // Here each object removes itself during its own visit, and the six are still all reached.
        pool.PerformActionOnActiveElements(pool.DeactivateObject);
        Assert.That((pool.activeObjects, pool.inactiveObjects), Is.EqualTo((0, 6)));
    }

    [Test]
    public void DeactivatingAllKeepsTheirOrder()
    {
        var pool = new ObjectRecycler<Shot>();
        for (int i = 0; i < 3; i++)
            pool.ActivateObject();
        pool.DeactivateAll();
        // The idle list starts with the oldest, so the next activation would hand out object 1.
        Assert.That((pool.firstInactiveObject!.number, pool.lastInactiveObject!.number, pool.activeObjects), Is.EqualTo((1, 3, 0)));
    }

    [Test]
    public void AWarmPoolAllocatesNothing()
    {
        var pool = new ObjectRecycler<Marker>(4);
        // The first round creates what is made once and kept, such as the delegate of the static
        // lambda; the second is measured.
        UseOnce(pool);
        long before = GC.GetAllocatedBytesForCurrentThread();
        UseOnce(pool);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);

        static void UseOnce(ObjectRecycler<Marker> pool)
        {
            for (int i = 0; i < 4; i++)
                pool.ActivateObject();
            // The marker's own recycler is used because capturing pool would allocate a closure
            // and spoil the count.
            pool.PerformActionOnActiveElements(static marker => marker.recycler.DeactivateObject(marker));
        }
    }

    private sealed class Marker : RecycleableObject<Marker>;
}
