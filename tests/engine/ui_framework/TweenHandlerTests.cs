/*
 * Runs the same tests once for each Kind, with the kind passed to the constructor. MakeThing
 * builds an object that suits the kind, Start begins a tween on it through the matching API and
 * returns its stop action, and GetPlace reads how far it has come. The tests can therefore compare
 * places and the text in _told without knowing which API is at work.
 */
using System.Numerics;
using Game;
using Glidework;

namespace Tests.OfUi;

/// <summary>Completion handlers that change other tweens, and tweens that end at once, for every kind of tween.</summary>
[TestFixture(Kind.Transform)]
[TestFixture(Kind.Rectangle)]
[TestFixture(Kind.Body)]
[TestFixture(Kind.Component)]
public sealed class TweenHandlerTests(TweenHandlerTests.Kind kind) : EngineTest
{
    public enum Kind
    {
        Transform,
        Rectangle,
        Body,
        Component,
    }

    private const float frame = 0.25f; // exact in binary, so that sums have no rounding error

    /// <summary>Waits for a completion callback.</summary>
    public sealed class Waiter : Component
    {
        public bool hasHeard { get; private set; }

        public void Hear() => hasHeard = true;
    }

    private string _told = "";

    [SetUp]
    public void ClearNotifications() => _told = "";

    [Test]
    public void ACompletionHandlerMayStopAndStartOtherTweens()
    {
        var things = Enumerable.Range(0, 6).Select(_ => MakeThing()).ToArray();
        // Needs a value before the lambda below captures it. The handler runs in a later frame,
        // when the array has been filled.
        Action[] stops = [];
        stops =
        [
            Start(things[0], duration: 1, "long"),
            Start(things[1], duration: 1, "stopped"),
            Start(
                things[2],
                frame,
                () =>
                {
                    _told += "short ";
                    // One of the stopped tweens was started before this one and the other after
                    // it, so changes on both sides of the running tween are covered.
                    stops[1]();
                    stops[3]();
                    Start(things[5], frame, "new");
                }
            ),
            Start(things[3], duration: 1, "stopped"),
            Start(things[4], duration: 1, "long"),
        ];
        RunFrames(1, frame);
        // After one frame of a one-second tween both long ones stand at 0.25: neither was skipped
        // or moved twice. The tween started by the handler has to wait for the next frame.
        Assert.That(
            (GetPlace(things[0]), GetPlace(things[4]), GetPlace(things[5]), _told),
            Is.EqualTo((0.25f, 0.25f, 0, "short ")),
            "everybody else moved once"
        );
        RunFrames(4, frame);
        Assert.That(_told, Is.EqualTo("short new long long "));
    }

    [Test]
    public void OnlyComponentTweensReportTheirEndWithoutATarget()
    {
        var thing = MakeThing();
        var other = MakeThing();
        var waiter = new SceneObject("Waiter").AddComponent<Waiter>();
        // Three ways to lose an object: the target goes before the first frame, the handler's
        // owner goes, or the handler destroys its own target. Only for the component kind is the
        // first handler still called.
        Start(thing, frame, "gone");
        Start(MakeThing(), frame, waiter.Hear);
        Start(other, frame, () => SceneObject.Destroy(other.sceneObject));
        SceneObject.Destroy(thing.sceneObject);
        // Hear is passed as a method of the waiter itself, so the delegate's target is the
        // destroyed component. Its C# object can still be read afterwards.
        SceneObject.Destroy(waiter.sceneObject);
        RunFrames(2, frame);
        Assert.That(_told, Is.EqualTo(kind == Kind.Component ? "gone " : ""));
        Assert.That(waiter.hasHeard, Is.False, "a destroyed listener");
    }

    [Test]
    public void ATweenWithoutDurationJumpsAfterItsDelay()
    {
        // Two frames make up the delay of 0.5. Nothing may happen after the first, and the second
        // brings both the jump to 1 and the end, with no extra frame for the missing duration.
        var thing = MakeThing();
        Start(thing, duration: 0, "end", delay: 0.5f);
        RunFrames(1, frame);
        Assert.That((GetPlace(thing), _told), Is.EqualTo((0, "")));
        RunFrames(1, frame);
        Assert.That((GetPlace(thing), _told), Is.EqualTo((1, "end ")));
    }

    private Transform MakeThing() =>
        kind switch
        {
            Kind.Rectangle => UiTest.Open("template Panel sizeDelta=(9, 9)"),
            Kind.Body => new SceneObject("Thing").AddComponent<Body>().transform,
            _ => new SceneObject("Thing").transform,
        };

    /// <summary>
    /// A rectangle is moved by its anchored position, so its world position would not show the
    /// expected numbers.
    /// </summary>
    private static float GetPlace(Transform thing) => thing is RectTransform rectangle ? rectangle.anchoredPosition.X : thing.position.X;

    private Action Start(Transform thing, float duration, string told, float delay = 0) =>
        Start(thing, duration, () => _told += told + " ", delay);

    /// <summary>Starts a linear tween to the right, and returns the action that stops it.</summary>
    private Action Start(Transform thing, float duration, Action handler, float delay = 0)
    {
        EaseFunction evenly = TweenEasing.Linear.EaseNone;
        var place = Vector3.UnitX;
        switch (kind)
        {
            case Kind.Rectangle:
                var settings = new TweeningRectSettings { anchoredPosition = new(Vector2.UnitX, enabled: true) };
                var layout = Tweening
                    .RectTweenTo((RectTransform)thing, duration, settings, delay, evenly)
                    .SetCompletionHandler(handler)
                    .GetReference();
                return () => layout.Stop(complete: false);
            case Kind.Body:
                var push = Tweening
                    .PhysicsPositionTo(thing.GetComponent<Body>()!, duration, place, delay, evenly)
                    .SetCompletionHandler(handler)
                    .GetReference();
                return () => push.Stop(complete: false);
            case Kind.Component:
                var tween = new TransformPositionTween();
                // No easing function is passed here, yet the tests expect the same even movement:
                // 0.25 after one frame of a second.
                tween.Start(thing, new(place, local: false, default, duration, delay), handler);
                return tween.Stop;
            default:
                var movement = Tweening.PositionTo(thing, duration, place, delay, evenly).SetCompletionHandler(handler).GetReference();
                return () => movement.Stop(complete: false);
        }
    }
}
