/*
 * Opens single provider components from small text sheets and records in _told what they report.
 * Open builds a menu of variables, two events and a panel with the component under test, then
 * leaves the menu in _menu, so tests call it before they set a variable. Value listeners write the
 * new value, while the two events write "tick" and "end", which makes the order of notifications
 * part of the expected text.
 */
using UIDesigner;

namespace Tests.OfUi;

/// <summary>Providers with their own or computed values.</summary>
public sealed class ProviderTests : EngineTest
{
    private const float frame = 0.25f; // exact in binary, so that sums have no rounding error

    /// <summary>
    /// Replaced by each call of Open, so after a second call it holds the variables of the newer
    /// provider.
    /// </summary>
    private GlobalVariableCollection _menu = null!;
    private string _told = "";

    [SetUp]
    public void ClearNotifications() => _told = "";

    /// <summary>
    /// The first case keeps 3 when 12 and -1 arrive, so values out of bounds are dropped and not
    /// clamped. In the second, Menu.yes is still false and the provider stays at 0.
    /// </summary>
    [TestCase("minValue=0 maxValue=10", "3 12 -1 7", "3 3 3 7")]
    [TestCase("condition=Menu.yes", "3 7", "0 0")]
    public void AReplicatedNumberIgnoresValuesOutsideItsBounds(string fields, string targets, string expected)
    {
        var provider = Open<IntProvider>("ReplicatedLocalIntProvider target=Menu.number " + fields);
        // Select is lazy: string.Join pulls one target at a time, so each value is read right
        // after its own Set.
        var values = targets
            .Split(' ')
            .Select(target =>
            {
                _menu.Set("number", int.Parse(target));
                return provider.value;
            });
        Assert.That(string.Join(' ', values), Is.EqualTo(expected));
    }

    [Test]
    public void ProvidersNotifyOnlyOnChangeAndThenSendTheirEvent()
    {
        var number = Open<IntProvider>("LocalIntProvider changedEvent=Events.ticked");
        number.AddValueChangedListener(() => _told += number.value + " ", execute: false);
        // The second call sets an equal value and must add nothing. The listener's "4" comes
        // before the event's "tick".
        number.SetValue(4);
        number.SetValue(4);
        // 1.0000005f is a different float from 1f, but so near that the provider must treat it as
        // unchanged and send no tick.
        Open<FloatProvider>("LocalFloatProvider floatValue=1 changedEvent=Events.ticked").SetValue(1.0000005f);
        Assert.That(_told, Is.EqualTo("4 tick "));
    }

    /// <summary>
    /// Numbers start at 0 and bools at false, and the expected text lists just the changes of the
    /// result. With a limit of 5 the number goes from 0 to 5 and the result stays true, so nothing
    /// is told; with a limit of 4 it turns false. The cases without comparisonType show that the
    /// default holds for unequal values, and a missing boolReference1 counts as false.
    /// </summary>
    [TestCase("IntComparisonBoolProvider intReference0=Menu.number intReference1=5 comparisonType=LessThanOrEqualTo", "")]
    [TestCase("IntComparisonBoolProvider intReference0=Menu.number intReference1=4 comparisonType=LessThanOrEqualTo", "False ")]
    [TestCase("IntComparisonBoolProvider intReference0=Menu.number intReference1=4 comparisonType=GreaterThan", "True ")]
    [TestCase("IntComparisonBoolProvider intReference0=5 intReference1=Menu.number", "False ")]
    [TestCase("BoolComparisonBoolProvider boolReference0=Menu.yes boolReference1=true", "False ")]
    [TestCase("BoolComparisonBoolProvider boolReference0=Menu.yes", "True ")]
    [TestCase("CombinedBoolProvider boolReference0=Menu.yes boolReference1=Menu.no inverseBoolReference1=true", "True ")]
    [TestCase(
        "CombinedBoolProvider boolReference0=Menu.yes boolReference1=Menu.no combinationType=Or inverseBoolReference0=true",
        "False "
    )]
    [TestCase("StringSetBoolProvider stringReference=Menu.name", "True ")]
    public void BoolProvidersNotifyWhenTheirResultChanges(string component, string told)
    {
        var provider = Open<BoolProvider>(component);
        provider.AddValueChangedListener(() => _told += provider.value + " ", execute: false);
        _menu.Set("yes", true);
        // Setting an empty name must not count as a set string, so "True" is told once, for "Ann".
        _menu.Set("name", "");
        _menu.Set("name", "Ann");
        _menu.Set("number", 5);
        Assert.That(_told, Is.EqualTo(told));
    }

    [Test]
    public void ATimeComparisonChangesWhenItsTimeHasPassed()
    {
        var provider = Open<BoolProvider>("CurrentTimeComparisonBoolProvider dateTimeReference=Menu.end");
        var now = new DateTime(2030, 1, 1);
        // The lambda captures the local variable, so each later assignment to now moves the clock.
        UtcClock.Follow(() => now);
        _menu.Set("end", now.AddSeconds(2));
        provider.AddValueChangedListener(() => _told += provider.value + " ", execute: false);
        // Frames run at 0, 1, 2 and 3 seconds with the end at 2. The result is true while the end
        // lies ahead and false once it is reached or passed, with one notification for each
        // change.
        for (int i = 0; i < 4; i++)
        {
            RunFrames();
            now = now.AddSeconds(1);
        }
        Assert.That(_told, Is.EqualTo("True False "));
    }

    [Test]
    public void NumbersAndBarsInterpolateToTheirTarget()
    {
        // The placeholder takes the variable's name, as the two providers follow variables of
        // different types.
        const string walk = "target=Menu.{0} maxUpdateDuration=1 interpolationFinishedEvent=Events.finished";
        var coins = Open<IntProvider>(
            "InterpolatedIntProvider updateInterval=0.25 interpolationTickedEvent=Events.ticked " + string.Format(walk, "number")
        );
        coins.AddValueChangedListener(() => _told += coins.value + " ", execute: false);
        _menu.Set("number", 1);
        Assert.That(_told, Is.EqualTo("1 "), "a single step is no way to go");
        // From 1 to 101 in one second with an update each 0.25 seconds makes four steps of 25.
        // Five frames run, and the spare one must add no further tick or end.
        _menu.Set("number", 101);
        RunFrames(5, frame);
        Assert.That(_told, Is.EqualTo("1 26 tick 51 tick 76 tick 101 tick end "));

        _told = "";
        // A time scale of 0.5 brings the way from 0 to 1 down to half a second, which is two
        // frames: 0.5, then 1. No ticked event is set here, so only "end" follows.
        var health = Open<FloatProvider>("InterpolatedFloatProvider updateTimeScale=0.5 " + string.Format(walk, "share"));
        health.AddValueChangedListener(() => _told += health.value + " ", execute: false);
        _menu.Set("share", 1f);
        RunFrames(3, frame);
        Assert.That(_told, Is.EqualTo("0.5 1 end "));
    }

    [TestCase("InterpolatedIntProvider updateInterval=0.25", "number")]
    [TestCase("InterpolatedFloatProvider updateTimeScale=0.25", "share")]
    public void AnInterruptedInterpolationEndsAtItsTarget(string component, string variable)
    {
        var panel = Open<Component>($"{component} target=Menu.{variable} maxUpdateDuration=1");
        Set(100);
        RunFrames(2, frame);
        // Two frames in, the value is still on its way to 100. Setting it to 100 by hand must end
        // the interpolation, or later frames would pull the value back to a point on the way.
        if (panel is IntProvider whole)
            whole.SetValue(100);
        else
            ((FloatProvider)panel).SetValue(100);
        RunFrames(2, frame);
        Assert.That(Get(), Is.EqualTo(100), "set to what the target is already");

        Set(200);
        RunFrames(2, frame);
        // Hiding the panel halfway must put the value at its target at once, since no frame runs
        // between this and the check.
        panel.sceneObject.SetActive(false);
        Assert.That(Get(), Is.EqualTo(200), "hidden on the way");
        Set(300);
        Assert.That(Get(), Is.EqualTo(300), "hidden from the start");

        void Set(int value)
        {
            // The share variable is a float, so the whole number is cast before it is set.
            if (panel is IntProvider)
                _menu.Set(variable, value);
            else
                _menu.Set(variable, (float)value);
        }

        float Get() => panel is IntProvider provider ? provider.value : ((FloatProvider)panel).value;
    }

    /// <summary>
    /// Another component stands before the counter, in one case the very provider it reads. The
    /// number is 500 from the start, so the counter has to find its target without any later change
    /// of the variable.
    /// </summary>
    [TestCase("target=source", "+ IntVariableProvider source  variable=Menu.number")]
    [TestCase("target=Menu.number", "+ Text")]
    public void AnInterpolatedCounterReadsItsTargetInAnyComponentOrder(string target, string before)
    {
        var content = TestSheets.ReadCorrect(
            $"""
            asset Menu : GlobalVariableCollection  intVariables=[number(500)]
            template Panel
              {before}
              + InterpolatedIntProvider  {target}  updateInterval=0.25 maxUpdateDuration=1
            """
        );
        var counter = SceneObject.Copy(content.Load<InterpolatedIntProvider>("Panel")!);
        RunFrames(5, frame);
        Assert.That(counter.value, Is.EqualTo(500));
    }

    /// <summary>
    /// Reads a fresh sheet, hooks the two events to _told and copies the panel, so the test works
    /// on a live copy and not on the template. The component is taken from index 1 because the
    /// transform sits at index 0.
    /// </summary>
    private T Open<T>(string component)
        where T : Component
    {
        var content = TestSheets.ReadCorrect(
            $"""
            asset Menu : GlobalVariableCollection
              intVariables=[number]  floatVariables=[share]  boolVariables=[yes, no]  stringVariables=[name]  dateTimeVariables=[end]
            asset Events : EventListAsset  events=[ticked, finished]
            template Panel
              + {component}
            """
        );
        _menu = content.Load<GlobalVariableCollection>("Menu")!;
        var events = content.Load<EventListAsset>("Events")!.events;
        events["ticked"]!.listeners += () => _told += "tick ";
        events["finished"]!.listeners += () => _told += "end ";
        return (T)SceneObject.Copy(content.Load<Transform>("Panel")!).sceneObject.components[1];
    }
}
