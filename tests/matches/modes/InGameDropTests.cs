/*
 * Checks that a thrown chest flies to its tank by itself, reports its arrival once and switches
 * itself off. The sheet is put on disk before each test, so that the chest can be loaded as an
 * effect and created by its id. Time passes only in RunFrames, where 64 frames make a second.
 */
using System.Numerics;
using Game;

namespace Tests.OfModes;

public sealed class InGameDropTests : EngineTest
{
    private const string sheet = """
        template Chest
          + CircleCollider  radius=1  isTrigger=true
          + InGameDrop      hoverDuration=1
        """;

    private Transform _tank = null!;
    private ContentOnDisk _content = null!;
    private int _collected;

    [SetUp]
    public void OpenContent()
    {
        _content = new(("Effects/Prizes.sheet", sheet));
        _tank = new SceneObject("Tank").transform;
        // NUnit by default runs all tests on one instance of the class, so the count of the last
        // test would remain.
        _collected = 0;
    }

    [TearDown]
    public void CloseContent() => _content.Dispose();

    private InGameDrop Throw()
    {
        int id = EffectsManager.instance.GetEffectId(Resources.Load<Effect>("Effects/Chest"));
        var chest = (InGameDrop)EffectsManager.instance.CreateEffect(id, new(9, 0, 0))!;
        chest.Drop(_tank, () => _collected++);
        return chest;
    }

    /// <summary>1.5 seconds in the air, 1 on the floor, up to 1.5 on its way, 1 above the tank and 0.2 into it.</summary>
    [Test]
    public void AWonChestComesToTheTankByItself()
    {
        var chest = Throw();
        RunFrames(64);
        Assert.That(Vector3.Distance(chest.transform.position, new(9, 0, 0)), Is.InRange(3, 6));
        // With the first 64 frames this makes 4 seconds, the sum of 1.5, 1 and 1.5, so the chest
        // now hovers above the tank.
        RunFrames(64 * 3);
        // Moving the tank at this point shows that a hovering chest follows it.
        _tank.position = new(-3, 0, 0);
        RunFrames(8);
        Assert.That(Vector2.Distance(chest.transform.position.AsVector2(), new(-3, 0)), Is.LessThan(0.001f), "above the tank");
        RunFrames(64 * 2);
        Assert.That((_collected, chest.sceneObject.activeSelf), Is.EqualTo((1, false)));
    }

    [Test]
    public void AWonChestArrivesAtOnceWhenItsTankIsGone()
    {
        var chest = Throw();
        chest.Collect();
        RunFrames(5);
        // The tank disappears while the chest is on its way, and two more frames must be enough
        // for it to count as collected.
        _tank.sceneObject.SetActive(false);
        RunFrames(2);
        Assert.That((_collected, chest.sceneObject.activeSelf), Is.EqualTo((1, false)));
    }
}
