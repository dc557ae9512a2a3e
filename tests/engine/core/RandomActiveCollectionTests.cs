/*
 * Checks that a collection keeps a wanted number of items active and tops up with idle ones. Each
 * fountain's flag changes only in the activation callbacks, so counting the flags shows what the
 * collection has really switched.
 */
namespace Tests.Core;

public sealed class Fountain : Component, IRandomActiveObjectCollectionItem<Fountain>
{
    public bool running;
    public LinkedListNode<Fountain> activeNode { get; set; } = null!;

    public void OnActivated() => running = true;

    public void OnDeactivated() => running = false;
}

public sealed class RandomActiveCollectionTests : EngineTest
{
    [Test]
    public void TheTargetNumberOfObjectsIsActive()
    {
        Fountain[] fountains = [.. Enumerable.Range(0, 5).Select(i => new SceneObject("Fountain" + i).AddComponent<Fountain>())];
        Fountain broken = fountains[2];
        // The filter bars the broken fountain, so only four of the five can ever be chosen.
        var collection = new RandomActiveBehaviourCollection<Fountain>(fountain => fountain != broken) { targetActiveObjectCount = 2 };
        Assert.That(CountRunning(), Is.EqualTo(2));

        Fountain usedUp = fountains.First(fountain => fountain.running);
        collection.DeactivateObject(usedUp);
        Assert.That((CountRunning(), usedUp.running), Is.EqualTo((2, false)), "others were idle for longer");

        // A lower target stops nothing by itself: two keep running, and the next one switched off
        // is simply not replaced, which leaves one.
        collection.targetActiveObjectCount = 1;
        Assert.That(CountRunning(), Is.EqualTo(2));
        collection.DeactivateObject(fountains.First(fountain => fountain.running));
        Assert.That(CountRunning(), Is.EqualTo(1));

        // Nine exceeds the four permitted fountains, so all of those run and the broken one stays
        // idle.
        collection.targetActiveObjectCount = 9;
        Assert.That((CountRunning(), broken.running), Is.EqualTo((4, false)));

        int CountRunning() => fountains.Count(fountain => fountain.running);
    }
}
