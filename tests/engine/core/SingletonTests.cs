/*
 * Covers two kinds of singleton and the helper that runs routines without a component. Weather is
 * made when first asked for and made anew after a scene change, while Referee exists only as long
 * as somebody has put one into the scene.
 */
namespace Tests.Core;

public sealed class Weather : SingletonBehaviour<Weather>
{
    public Weather? seenWhileRemoved;

    protected override bool keepAcrossScenes => false;

    protected override void OnRemove()
    {
        // The instance is read after the base method has run, so the field would show a
        // replacement made during removal.
        base.OnRemove();
        seenWhileRemoved = instance;
    }
}

public sealed class Referee : SingletonBehaviourScene<Referee>;

public sealed class SingletonTests : EngineTest
{
    [Test]
    public void ASingletonIsCreatedOnDemandInEachScene()
    {
        TestSheets.ReadCorrect("scene Arena");
        var weather = Weather.instance;
        Assert.That(weather.sceneObject.name, Is.EqualTo("Tests.Core.WeatherInstance"));
        var second = new SceneObject("Second").AddComponent<Weather>();
        RunFrames();
        Assert.That((second == null, Weather.instance), Is.EqualTo((true, weather)));

        Scenes.Load("Arena");
        RunFrames();
        // A destroyed component compares equal to null although the reference still points to it,
        // so its field can be read below.
        Assert.That(weather == null);
        Assert.That(weather!.seenWhileRemoved, Is.Null, "nothing is made while scenes are taken down");
        Assert.That(Weather.instance != null && !ReferenceEquals(Weather.instance, weather));
    }

    [Test]
    public void ASceneSingletonExistsOnlyWithItsObject()
    {
        Assert.That(Referee.instance, Is.Null);
        var first = new SceneObject("First").AddComponent<Referee>();
        var second = new SceneObject("Second").AddComponent<Referee>();
        RunFrames();
        Assert.That((second == null, Referee.instance), Is.EqualTo((true, first)));
        // No frame runs between the destruction and the check, so the instance must be gone at
        // once.
        SceneObject.Destroy(first);
        Assert.That(Referee.instance, Is.Null);
    }

    [Test]
    public void RoutineHelperRunsRoutinesWithoutAComponent()
    {
        int steps = 0;
        Steps counting = Count();
        var handle = RoutineHelper.StartRoutineOnInstance(Count());
        RoutineHelper.StartRoutineOnInstance(counting);
        // Both routines run up to their first yield while being started, giving 2. The frames then
        // add two steps, one step and none, so 5 at the end. One routine is ended by its returned
        // handle, the other by the enumerator itself.
        Assert.That(steps, Is.EqualTo(2));
        RunFrames();
        RoutineHelper.EndRoutineOnInstance(handle);
        RunFrames();
        RoutineHelper.EndRoutineOnInstance(counting);
        RunFrames();
        Assert.That(steps, Is.EqualTo(5));

        Steps Count()
        {
            while (true)
            {
                steps++;
                yield return Wait.Frame;
            }
        }
    }
}
