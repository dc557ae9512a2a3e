using Game;

namespace Tests.OfEngine;

public sealed class FrameTests : CallbackLogTest
{
    [Test]
    public void EveryFrameHasTheSameOrder()
    {
        var content = TestSheets.ReadCorrect("scene Late\n  L\n    + Teller\ntemplate Popup\n  + Teller\n");
        Physics.meets[Layers.area] = Layers.Mask(Layers.none);
        var zone = new SceneObject("Zone") { layer = Layers.area }.AddComponent<CircleCollider>();
        zone.isTrigger = true;
        var actor = zone.sceneObject.AddComponent<Actor>();
        var other = Make<Actor>("Other");
        other.lateUpdate = () => Tell("late");
        RunFrames();
        other.StartRoutine(Steps());
        actor.physicsStep = () => Tell("physics");
        actor.update = () =>
        {
            Tell("update");
            SceneObject.Copy(content.Load<Teller>("Popup")!);
            SceneObject.Destroy(zone.sceneObject);
        };
        TakeStory();

        Make<CircleCollider>("Tank");
        MainThread.Post(() => Tell("posted"));
        Input.focused = false;
        Scenes.Load("Late", additive: true);
        Assert.That(
            RunFramesAndTakeStory(),
            Is.EqualTo(
                "posted unfocused unfocused L.create L.enable L.start physics enter update Popup.create Popup.enable routine Popup.start late end disabled removed"
            )
        );

        Steps Steps()
        {
            actor.disable = () => Tell("disabled");
            actor.remove = () => Tell("removed");
            yield return Wait.Frame;
            Tell("routine");
            yield return Wait.EndOfFrame;
            Tell("end");
        }
    }

    [CallOrder(start: -1, update: 1, late: -1)]
    private class FirstThenLast : Ticker;

    private sealed class Heir : FirstThenLast;

    private class Ticker : Component
    {
        protected internal override void OnStart() => Tell(name + ".start");

        protected internal override void OnUpdate() => Tell(name + ".update");

        protected internal override void OnLateUpdate() => Tell(name + ".late");
    }

    [Test]
    public void OrderNumbersGoBeforeTheOrderOfCreation()
    {
        Make<Ticker>("").name = "a";
        Make<Heir>("").name = "b";
        Make<Ticker>("").name = "c";
        Assert.That(RunFramesAndTakeStory(), Is.EqualTo("b.start a.start c.start a.update c.update b.update b.late a.late c.late"));
    }

    [Test]
    public void WhatBecomesActiveDuringAPassWaitsForTheNext()
    {
        var first = Make<Actor>("First");
        var second = Make<Actor>("Second");
        second.update = () => Tell("second");
        RunFrames();
        first.update = () =>
        {
            second.enabled = false;
            second.enabled = true;
        };
        TakeStory();
        Assert.That(RunFramesAndTakeStory(), Is.Empty);
        first.update = null;
        Assert.That(RunFramesAndTakeStory(), Is.EqualTo("second"));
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
        well.update = () => Tell("update");
        well.lateUpdate = () => Tell("late");
        well.remove = () => Tell("removed");
        RunFrames();
        SceneObject.Destroy(failing.sceneObject);
        SceneObject.Destroy(well.sceneObject);
        RunFrames();
        Assert.That(TakeStory(), Is.EqualTo("update late removed"));
        for (int i = 0; i < 5; i++)
            ExpectError("Actor Of Failing Failed: System.InvalidOperationException: on purpose");
    }

    /// <summary>Panels hide themselves when they start; none of them may be seen before.</summary>
    [Test]
    public void WhatAppearsAtTheEndOfAFrameStartsAndEndsInIt()
    {
        var first = Make<Actor>("First");
        first.lateUpdate = () =>
        {
            first.lateUpdate = null;
            var panel = Make<Actor>("Panel");
            panel.start = () => panel.StartRoutine(Hide(panel));
        };
        Assert.That(RunFramesAndTakeStory(), Is.EqualTo("Panel hides Part hides"));

        static Steps Hide(Component panel)
        {
            yield return Wait.EndOfFrame;
            Tell(panel.sceneObject.name + " hides");
            if (panel.sceneObject.name == "Part")
                yield break;
            var part = Make<Actor>("Part");
            part.start = () => part.StartRoutine(Hide(part));
            yield return Wait.EndOfFrame; // comes in the next frame
            Tell("too early");
        }
    }

    [Test]
    public void ALongPauseMovesTheClockByAQuarterOfASecond()
    {
        Time.scale = 0.5f;
        RunFrames(1, seconds: 3);
        Assert.That((Time.time, Time.unscaledTime, Time.deltaTime, Time.frame), Is.EqualTo((0.125, 0.25, 0.125f, 1)));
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
        RunFrames(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        RunFrames(100);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);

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
