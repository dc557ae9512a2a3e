/*
 * Tests what is built on top of single tweens: flows and queues made in code, then components read
 * from a sheet that react to events or bools. Move and Listen write to _told, the first when a
 * tween starts and the second when an outgoing event is sent, so its text gives the order of
 * things. The tests send an event or start a sequence, run frames of a quarter second and then
 * compare scales, child counts and that text.
 */
using System.Numerics;
using Game;
using Game.UI;
using UIDesigner;

namespace Tests.OfUi;

/// <summary>Tween flows and queues, state tweens, and the effects that events start.</summary>
public sealed class UiEffectTests : EngineTest
{
    private const float frame = 0.25f; // exact in binary, so that sums have no rounding error

    /// <summary>
    /// Goes in front of a test's own template. Large and Small both take 0.5 seconds, which is two
    /// frames.
    /// </summary>
    private const string events =
        "asset Signals : EventListAsset events=[go, back, arrived, done]\n"
        + "asset Large : Vector3TweenValuesAsset values={value=(2, 2, 2) duration=0.5}\n"
        + "asset Small : Vector3TweenValuesAsset values={value=(1, 1, 1) duration=0.5}\n";

    private string _told = "";

    [SetUp]
    public void Forget() => _told = "";

    [Test]
    public void AFlowStartsItsTweensByTimeAndEndsWithTheLast()
    {
        var thing = new SceneObject("Thing");
        var host = thing.AddComponent<RoutineHost>();
        // Added out of order on purpose: the tween at 0 has to start first although it was added
        // second.
        var flow = new Tweening.TweenFlow()
            .Add(0.5f, () => Move(thing, "b"))
            .Add(0, () => Move(thing, "a"))
            .Add(0.5f, () => Move(thing, "c"))
            .SetCompletionHandler(() => _told += "end");
        host.StartRoutine(flow.Start());
        // The tween at time 0 starts within StartRoutine, before any frame has run.
        Assert.That(_told, Is.EqualTo("a"));
        Frame.Run(frame);
        Frame.Run(frame);
        // Compares the length only, because the order of two tweens with the same time is left
        // open.
        Assert.That(_told, Has.Length.EqualTo(3), "the other two start together");
        for (int i = 0; i < 4; i++)
            Frame.Run(frame);
        // Three letters and "end" make six characters, so the handler was called once, after the
        // last tweens had run their two frames.
        Assert.That(_told, Does.EndWith("end").And.Length.EqualTo(6));
    }

    [Test]
    public void AQueueRunsOneTweenAfterTheOtherAndEndsOnce()
    {
        var thing = new SceneObject("Thing");
        var queue = new Tweening.TweenQueue()
            .Add(() => Move(thing, "a"))
            .Add(() => Move(thing, "b"))
            .SetCompletionHandler(() => _told += ".");
        queue.Start();
        Assert.That(_told, Is.EqualTo("a"));
        Frame.Run(frame);
        Frame.Run(frame);
        // The first tween takes two frames, and the next one has started by the end of the second,
        // with no idle frame between them.
        Assert.That(_told, Is.EqualTo("ab"));
        queue.Stop(bringCurrentlyRunningTweenToCompletion: true);
        // The queue has already ended here, so a second call must not call its handler again.
        queue.Stop(bringCurrentlyRunningTweenToCompletion: true);
        Assert.That(_told, Is.EqualTo("ab."));
    }

    [Test]
    public void AStateTweenStopsTheOtherOfItsPropertyOnly()
    {
        var panel = UiTest.Open(
            events
                + """
                template Panel                        sizeDelta=(100, 100)
                  + ScaleTweenTypeReference
                  + ScaleStateTween large             tween=Large
                  + ScaleStateTween small             tween=Small
                  + StateTweenOnEvent                 stateTweenReferences=[large]  triggerEvent=Signals.go  tweenFinishedEvent=Signals.arrived
                  + StateTweenOnEvent                 stateTweenReferences=[small]  triggerEvent=Signals.back  tweenFinishedEvent=Signals.done
                      activationAction=Deactivate
                """,
            out var content
        );
        var signals = Listen(content);
        signals.events["go"]!.Send();
        Frame.Run(frame);
        // One of two frames on the way from 1 to 2.
        Assert.That(panel.localScale.X, Is.EqualTo(1.5f));
        // Starts the small tween from 1.5 while the large one is running. The large one has to
        // stop without sending "arrived", or both would write the scale. When the small one ends,
        // "done" is sent and the panel is deactivated.
        signals.events["back"]!.Send();
        for (int i = 0; i < 3; i++)
            Frame.Run(frame);
        Assert.That((panel.localScale.X, _told, panel.sceneObject.activeSelf), Is.EqualTo((1, "done ", false)));
    }

    /// <summary>
    /// The bool is true before the first frame. A played tween would show 1.5 after one frame, so 2
    /// means that the state was taken without a tween. With inverse the state does not hold and the
    /// scale stays at 1.
    /// </summary>
    [TestCase(false, 2)]
    [TestCase(true, 1)]
    public void AStateThatHoldsAtTheStartIsTakenAtOnce(bool inverse, float scale)
    {
        var panel = UiTest.Open(
            events
                + $"""
                template Panel                        sizeDelta=(100, 100)
                  + LocalBoolProvider isOpen          boolValue=true
                  + ScaleTweenTypeReference
                  + ScaleStateTween large             tween=Large
                  + StateTweenOnBoolValue             stateTweenReferences=[large]  value=isOpen  inverse={(inverse ? "true" : "false")}
                """
        );
        Frame.Run(frame);
        Assert.That(panel.localScale.X, Is.EqualTo(scale));
    }

    [Test]
    public void EachEventSendsACopyThatArrivesOnce()
    {
        var panel = UiTest.Open(
            events
                + """
                template Panel                        sizeDelta=(100, 100)
                  Stream
                    + ObjectStreamEffect              origin=From  destination=To  itemTemplate=Coin  duration=0.5
                                                      itemCreationEvent=Signals.go  itemArrivedEvent=Signals.arrived
                  From                                anchoredPosition=(0, 0)
                  To                                  anchoredPosition=(40, 0)
                template Coin                         sizeDelta=(10, 10)
                """,
            out var content
        );
        var signals = Listen(content);
        signals.events["go"]!.Send();
        signals.events["go"]!.Send();
        // Stream, From and To are three children, and the two copies make five.
        Assert.That(panel.childCount, Is.EqualTo(5), "both fly beside the effect");
        for (int i = 0; i < 3; i++)
            Frame.Run(frame);
        Assert.That(_told, Is.EqualTo("arrived arrived "));
        signals.events["go"]!.Send();
        // A copy that has arrived is used for the new flight, so the count does not grow.
        Assert.That(panel.childCount, Is.EqualTo(5), "copies are reused");
        // Child 0 is Stream, which carries the effect. A frame runs before the count, then only
        // From and To are left, and the event sent after it must create nothing.
        SceneObject.Destroy(panel.GetChild(0).sceneObject);
        Frame.Run(frame);
        signals.events["go"]!.Send();
        Assert.That(panel.childCount, Is.EqualTo(2), "the copies go with the effect, and it listens no longer");
    }

    [Test]
    public void APunchedElementEasesBackToItsOwnScale()
    {
        var panel = UiTest.Open(
            events + "template Panel sizeDelta=(9, 9) scale=(2, 2, 2)\n  + PunchEffect punchEvent=Signals.go punchScale=1.5 duration=0.5",
            out var content
        );
        Listen(content).events["go"]!.Send();
        // The punch scale multiplies the panel's own scale, 2 * 1.5 = 3, and is applied as soon as
        // the event is sent. The way back leads to 2 and not to 1.
        Assert.That(panel.localScale.X, Is.EqualTo(3));
        for (int i = 0; i < 3; i++)
            Frame.Run(frame);
        Assert.That(panel.localScale.X, Is.EqualTo(2));
    }

    /// <summary>
    /// With a radius of 100 the circle is about 628.3 long, so an x of 157.08 is a quarter turn. It
    /// ends at (100, 100), which puts the centre at (0, 100), above the line. At x = 0 nothing is
    /// bent, and a height of 20 is kept.
    /// </summary>
    [TestCase(0, 0, 0, 0)]
    [TestCase(157.07963f, 0, 100, 100)]
    [TestCase(0, 20, 0, 20)]
    public void ALineBendsAlongACircle(float x, float y, float bentX, float bentY)
    {
        var bent = new SceneObject("Name").AddComponent<CircleWarp>();
        bent.circleRadius = 100;
        Assert.That(Vector2.Distance(bent.ModifyVertex(new(x, y)), new(bentX, bentY)), Is.LessThan(0.001f));
    }

    /// <summary>
    /// Notes the name at the start, not at the end, and returns the tween so that the flow or queue
    /// can follow it. It lasts two frames.
    /// </summary>
    private Tweening.Tween Move(SceneObject thing, string name)
    {
        _told += name;
        return Tweening.ScaleTo(thing.transform, 0.5f, new(2));
    }

    /// <summary>
    /// Only the outgoing events are noted; go and back are sent by the tests themselves. Each pass
    /// of the loop has its own name variable, so each listener writes its own word.
    /// </summary>
    private EventListAsset Listen(Content content)
    {
        var signals = content.Load<EventListAsset>("Signals")!;
        foreach (var name in new[] { "arrived", "done" })
            signals.events[name]!.listeners += () => _told += name + " ";
        return signals;
    }

    /// <summary>
    /// Has no code of its own; a flow's routine needs a component to run on.
    /// </summary>
    public sealed class RoutineHost : Component;
}
