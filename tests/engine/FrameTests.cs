/*
 * Pins down the order of work inside one frame and the rules for objects that appear, sleep, fail
 * or vanish during it. Most tests attach delegates to Actor components, run a first frame so that
 * start callbacks are out of the way, drop the log with TakeLog, and then compare the log of the
 * next frame. The last two tests look at the clock and at memory instead. The expected strings are
 * the specification: a change to the frame loop that moves a phase shows up there.
 */
using Game;

namespace Tests.OfEngine;

public sealed class FrameTests : CallbackLogTest
{
    [Test]
    public void FramePhasesRunInOrder()
    {
        var content = TestSheets.ReadCorrect("scene Late\n  L\n    + CallbackRecorder\ntemplate Popup\n  + CallbackRecorder\n");
        Physics.meets[Layers.area] = Layers.Mask(Layers.none);
        var zone = new SceneObject("Zone") { layer = Layers.area }.AddComponent<CircleCollider>();
        zone.isTrigger = true;
        var actor = zone.sceneObject.AddComponent<Actor>();
        var other = Make<Actor>("Other");
        other.lateUpdate = () => LogEvent("late");
        RunFrames();
        // Runs Steps up to its first yield at once, so the disable and remove delegates are in
        // place before the zone is destroyed.
        other.StartRoutine(Steps());
        actor.physicsStep = () => LogEvent("physics");
        actor.update = () =>
        {
            LogEvent("update");
            // The copy gets create and enable within this call, but its start comes only after the
            // routines and before the late updates.
            SceneObject.Copy(content.Load<CallbackRecorder>("Popup")!);
            // Destruction is put off: "disabled removed" stand at the very end of the frame, after
            // the end-of-frame step of the routine.
            SceneObject.Destroy(zone.sceneObject);
        };
        TakeLog();

        Make<CircleCollider>("Tank");
        MainThread.Post(() => LogEvent("posted"));
        // Both Actors log this change, hence "unfocused" twice, before the additive scene is
        // created.
        Input.focused = false;
        Scenes.Load("Late", additive: true);
        Assert.That(
            RunFramesAndTakeLog(),
            Is.EqualTo(
                "posted unfocused unfocused L.create L.enable L.start physics enter update Popup.create Popup.enable routine Popup.start late end disabled removed"
            )
        );

        Steps Steps()
        {
            actor.disable = () => LogEvent("disabled");
            actor.remove = () => LogEvent("removed");
            yield return Wait.Frame;
            LogEvent("routine");
            yield return Wait.EndOfFrame;
            LogEvent("end");
        }
    }

    /// <summary>
    /// Lower numbers run earlier and components without the attribute count as 0, so this runs
    /// first in start and late update and last in update.
    /// </summary>
    [CallOrder(start: -1, update: 1, late: -1)]
    private class FirstThenLast : Ticker;

    /// <summary>
    /// Declares no order of its own, which shows that the attribute is inherited.
    /// </summary>
    private sealed class Heir : FirstThenLast;

    private class Ticker : Component
    {
        protected internal override void OnStart() => LogEvent(name + ".start");

        protected internal override void OnUpdate() => LogEvent(name + ".update");

        protected internal override void OnLateUpdate() => LogEvent(name + ".late");
    }

    [Test]
    public void CallOrderComesBeforeCreationOrder()
    {
        Make<Ticker>("").name = "a";
        Make<Heir>("").name = "b";
        Make<Ticker>("").name = "c";
        // Within the same order number the creation order decides, so a stays before c in each
        // phase.
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("b.start a.start c.start a.update c.update b.update b.late a.late c.late"));
    }

    [Test]
    public void ComponentsEnabledDuringAPassWaitForTheNext()
    {
        var first = Make<Actor>("First");
        var second = Make<Actor>("Second");
        second.update = () => LogEvent("second");
        RunFrames();
        first.update = () =>
        {
            // Turning second off and on makes it count as newly enabled. It loses its turn in this
            // pass although it existed before the pass began.
            second.enabled = false;
            second.enabled = true;
        };
        TakeLog();
        Assert.That(RunFramesAndTakeLog(), Is.Empty);
        first.update = null;
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("second"));
    }

    /// <summary>
    /// Exposes Sleep and Wake to the test. The update runs only while the component is both awake
    /// and active, and the two conditions are independent.
    /// </summary>
    private sealed class Sleeper : Component
    {
        public bool asleep
        {
            set
            {
                if (value)
                    Sleep();
                else
                    Wake();
            }
        }

        protected internal override void OnUpdate() => LogEvent("update");
    }

    [Test]
    public void ASleepingComponentIsNotCalledEvenWhenItIsShownAgain()
    {
        var sleeper = Make<Sleeper>("Sleeper");
        RunFrames();
        TakeLog();
        sleeper.asleep = true;
        sleeper.sceneObject.SetActive(false);
        sleeper.sceneObject.SetActive(true);
        Assert.That(RunFramesAndTakeLog(), Is.Empty);
        sleeper.sceneObject.SetActive(false);
        // Waking while the object is hidden is remembered but calls nothing until the object is
        // shown.
        sleeper.asleep = false;
        Assert.That(RunFramesAndTakeLog(), Is.Empty);
        sleeper.sceneObject.SetActive(true);
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("update"));
    }

    [Test]
    public void OneFailingCallbackStopsNoOther()
    {
        Actor failing = Make<Actor>("Failing"),
            well = Make<Actor>("Well");
        failing.start =
            failing.update =
            failing.lateUpdate =
            failing.disable =
            failing.remove =
                static () => throw new InvalidOperationException("on purpose");
        well.update = () => LogEvent("update");
        well.lateUpdate = () => LogEvent("late");
        well.remove = () => LogEvent("removed");
        RunFrames();
        SceneObject.Destroy(failing.sceneObject);
        SceneObject.Destroy(well.sceneObject);
        // The destroyed objects get no further update here, only their disable and remove
        // callbacks. That is why "update late" is logged just once.
        RunFrames();
        Assert.That(TakeLog(), Is.EqualTo("update late removed"));
        // One error for each of the five delegates set above, as each of them runs exactly once.
        for (int i = 0; i < 5; i++)
            ExpectError("Actor Of Failing Failed: System.InvalidOperationException: on purpose");
    }

    /// <summary>Panels hide themselves in their first frame, so they must start before it is drawn.</summary>
    [Test]
    public void ObjectsCreatedLateStillStartInThatFrame()
    {
        var first = Make<Actor>("First");
        first.lateUpdate = () =>
        {
            // Clears itself so that only one panel is made.
            first.lateUpdate = null;
            var panel = Make<Actor>("Panel");
            // The panel is made during the late update, yet its start, its routine and the
            // end-of-frame wait all still complete in this frame.
            panel.start = () => panel.StartRoutine(Hide(panel));
        };
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("Panel hides Part hides"));

        static Steps Hide(Component panel)
        {
            yield return Wait.EndOfFrame;
            LogEvent(panel.sceneObject.name + " hides");
            if (panel.sceneObject.name == "Part")
                yield break;
            // Made during the end-of-frame phase itself, and still started and resumed in the same
            // frame. The name check above keeps Part from making further parts.
            var part = Make<Actor>("Part");
            part.start = () => part.StartRoutine(Hide(part));
            yield return Wait.EndOfFrame; // resumes in the next frame
            LogEvent("too early");
        }
    }

    [Test]
    public void DeltaTimeIsCappedAtAQuarterSecond()
    {
        Time.scale = 0.5f;
        // The 3 seconds are cut to 0.25 of unscaled time, and the scale of 0.5 makes that 0.125.
        // The uncapped time skips the cut but not the scale: 3 * 0.5 = 1.5.
        RunFrames(1, seconds: 3);
        Assert.That(
            (Time.time, Time.unscaledTime, Time.deltaTime, Time.uncappedTime, Time.frame),
            Is.EqualTo((0.125, 0.25, 0.125f, 1.5, 1))
        );
    }

    [Test]
    public void SteadyPlayAllocatesNothing()
    {
        var actor = Make<Actor>("Actor");
        for (int i = 0; i < 20; i++)
            actor.StartRoutine(Blink());
        actor.update = () => actor.transform.localPosition += new System.Numerics.Vector3(0.1f, 0, 0);
        var pooled = Make<Actor>("Pooled").sceneObject;
        actor.lateUpdate = () => pooled.SetActive(!pooled.activeSelf);
        // A warm-up, so that one-time allocations such as lists growing to their final size are
        // not counted below.
        RunFrames(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        RunFrames(100);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);

        // Passes through three kinds of wait in an endless loop, so the measured frames cover
        // resuming and waiting again but not starting a routine.
        static Steps Blink()
        {
            while (true)
            {
                yield return Wait.Frame;
                yield return Wait.Seconds(0.05f);
                yield return Wait.EndOfFrame;
            }
        }
    }
}
