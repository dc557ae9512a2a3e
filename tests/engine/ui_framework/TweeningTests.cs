/*
 * Runs tweens on a single thing, advancing time in quarter seconds with Step and comparing places
 * with exact numbers. Handlers made by Tell append a word to _told, which shows whether, how often
 * and in what order tweens ended. Besides plain movement, the tests cover loops, delays,
 * serialized settings and rectangles, and then what happens when tweens are stopped, reused or
 * started from within other tweens.
 */
using System.Numerics;
using Game;
using LoopType = Game.Tweening.LoopType;

namespace Tests.OfUi;

public sealed class TweeningTests : EngineTest
{
    private const float frame = 0.25f; // exact in binary, so that sums have no rounding error

    private Transform _thing = null!;
    private string _told = "";

    [SetUp]
    public void MakeAThing()
    {
        _thing = new SceneObject("Thing").transform;
        _told = "";
    }

    [Test]
    public void TweensRunFromStartToTarget()
    {
        _thing.localPosition = new(1, 0, 0);
        _thing.localEuler = new(0, 0, 350);
        Tweening.LocalPositionTo(_thing, 1, new(3, 0, 0), delay: 0.5f, TweenEasing.Linear.EaseNone).SetCompletionHandler(Tell("moved"));
        Tweening.LocalRotationTo(_thing, 1, new(0, 0, 10), easeFunction: TweenEasing.Linear.EaseNone);
        Tweening.ScaleFrom(_thing, 1, new(3, 1, 1), delay: 0.25f, TweenEasing.Linear.EaseNone);
        // No frame has run yet: a From tween applies its start value at once, even with a delay
        // ahead.
        Assert.That(_thing.localScale.X, Is.EqualTo(3), "waits at the given value");
        Step(2);
        // At 0.5 seconds the move has just used up its delay and is still at 1. The scale is 0.25
        // seconds into its second, so 3 - 2 * 0.25 = 2.5.
        Assert.That((_thing.localPosition.X, _thing.localScale.X), Is.EqualTo((1, 2.5f)));
        // Halfway from 350 to 10 through 360. Both 0 and 360 name this angle, and either may be
        // read back.
        Assert.That(_thing.localEuler.Z, Is.EqualTo(0).Within(0.001f).Or.EqualTo(360).Within(0.001f), "the shorter way round");
        Step(2);
        Assert.That((_thing.localPosition.X, _told), Is.EqualTo((2, "")));
        Step(2);
        Assert.That((_thing.localPosition.X, _thing.localScale.X, _told), Is.EqualTo((3, 1, "moved ")));
    }

    /// <summary>
    /// Each number is the place after one more step. A loop count of 1 means one repeat, and 0 with
    /// PingPong goes on without end, so no "end" is told. On a restart the fourth step shows 0 and
    /// not 1, because the new run begins in the frame that finishes the old one; the last run does
    /// stop at 1.
    /// </summary>
    [TestCase(LoopType.None, 0, "0.25 0.5 0.75 1 1 1 1", "end")]
    [TestCase(LoopType.PingPong, 1, "0.25 0.5 0.75 1 0.75 0.5 0.25 0 0", "end")]
    [TestCase(LoopType.PingPong, 0, "0.25 0.5 0.75 1 0.75 0.5 0.25 0 0.25", "")]
    [TestCase(LoopType.RestartFromBeginning, 1, "0.25 0.5 0.75 0 0.25 0.5 0.75 1 1", "end")]
    public void TweensRepeatAsTheirLoopTypeSays(LoopType type, int loops, string places, string told)
    {
        Tweening
            .PositionTo(_thing, 1, Vector3.UnitX, easeFunction: TweenEasing.Linear.EaseNone)
            .SetLoopType(type, loops)
            .SetCompletionHandler(Tell("end"));
        var seen = new List<float>();
        foreach (var _ in places.Split(' '))
        {
            Step(1);
            seen.Add(_thing.position.X);
        }
        Assert.That((string.Join(' ', seen), _told.Trim()), Is.EqualTo((places, told)));
    }

    [Test]
    public void ARelativeTweenMovesByAnAmountAndBack()
    {
        _thing.localPosition = new(5, 0, 0);
        // The duration is a single frame, so each step lands on an end of the tween and the easing
        // does not matter. From 5 it goes to 5 + 2 = 7, and the loop brings it back to 5 before
        // the handler is called.
        Tweening
            .LocalPositionTo(_thing, frame, new(2, 0, 0), isRelativeTween: true)
            .SetLoopType(LoopType.PingPong, 1)
            .SetCompletionHandler(thing => _told = "back at " + thing.localPosition.X);
        Step(1);
        Assert.That(_thing.localPosition.X, Is.EqualTo(7));
        Step(1);
        Assert.That(_told, Is.EqualTo("back at 5"));

        // Here the amount gives the start: the thing jumps to 7 at once and returns to 5.
        Tweening.LocalPositionFrom(_thing, frame, new(2, 0, 0), isRelativeTween: true);
        Assert.That(_thing.localPosition.X, Is.EqualTo(7));
        Step(1);
        Assert.That(_thing.localPosition.X, Is.EqualTo(5));
    }

    [Test]
    public void SerializedSettingsDriveATween()
    {
        // Reaches 1 at half of the time, so that the curve can be told from an even movement.
        var hasty = new AnimationCurve(new(0, 0), new(0.5f, 1));
        var settings = new SerializedTweenSettings
        {
            duration = 0.5f,
            delay = frame,
            loopType = LoopType.PingPong,
            loopCount = 1,
            useAnimationCurve = true,
            animationCurve = hasty,
        };
        // The delays add up to 0.5 seconds, which are the two leading zeros. Each run then takes
        // two frames. The first frame of the way back already shows 0, so the curve is applied
        // anew from the start of that run and not played backwards.
        settings.PositionTo(_thing, Vector3.UnitX, Tell("end"), additionalDelay: frame);
        var seen = new List<float>();
        for (int i = 0; i < 6; i++)
        {
            Step(1);
            seen.Add(_thing.position.X);
        }
        Assert.That((string.Join(' ', seen), _told), Is.EqualTo(("0 0 1 1 0 0", "end ")));
    }

    [Test]
    public void AColorTweenLeavesOthersWithTheSameMaterialAlone()
    {
        var content = TestSheets.ReadCorrect("asset Paint : Material\ntemplate Door\n  + MeshRenderer materials=[Paint]");
        // Both doors are copies of one template and share Paint. The other one must stay white
        // when the first is tweened.
        MeshRenderer Make() => SceneObject.Copy(content.Load<MeshRenderer>("Door")!);
        var door = Make();
        var other = Make();
        Tweening.ColorTo(door.transform, frame, Color.clear);
        Step(1);
        Assert.That((door.material!.color, other.material!.color), Is.EqualTo((Color.clear, Color.white)));
    }

    [Test]
    public void TweensEndWithTheirScene()
    {
        var reference = Tweening.PositionTo(_thing, 1, Vector3.UnitX).GetReference();
        // Tweens are driven by this object. The thing itself stays alive, so its place of 0 shows
        // that its tween no longer runs.
        SceneObject.Destroy(Tweening.instance.sceneObject);
        Step(2);
        Assert.That((reference.active, _thing.position.X), Is.EqualTo((false, 0)));
    }

    [Test]
    public void AStaleReferenceDoesNotStopAReusedTween()
    {
        var first = Tweening.PositionTo(_thing, 1, Vector3.UnitX, delay: 5).SetCompletionHandler(Tell("first")).GetReference();
        // Completing during the delay skips the rest of it, moves the thing to its target and
        // calls the handler.
        first.Stop(complete: true);
        Assert.That((_thing.position.X, _told, first.active), Is.EqualTo((1, "first ", false)), "from within its delay to the end");

        var second = Tweening.PositionTo(_thing, 1, Vector3.Zero).SetCompletionHandler(Tell("second")).GetReference();
        // Both references hold the same tween object, so a reference has to tell one use from the
        // next. Without that, the second call on first would end the new tween.
        Assert.That(second.tween, Is.SameAs(first.tween), "used again");
        first.Stop(complete: true);
        // A default reference refers to no tween and has to answer false instead of failing.
        Assert.That((second.active, default(Tweening.TweenReference).active), Is.EqualTo((true, false)));
        second.Stop(complete: false);
        Assert.That((_thing.position.X, _told, second.active), Is.EqualTo((1, "first ", false)));
    }

    [Test]
    public void ARectTweenChangesOnlyEnabledProperties()
    {
        var rectangle = (RectTransform)UiTest.Open("template Panel sizeDelta=(100, 100) anchoredPosition=(0, 10)");
        var settings = new TweeningRectSettings
        {
            anchoredPosition = new(new(0, 30), enabled: true),
            pivot = new(Vector2.One, enabled: false),
        };
        Tweening.RectTweenTo(rectangle, 1, settings, easeFunction: TweenEasing.Linear.EaseNone).SetLoopType(LoopType.PingPong, 1);
        // Half a second of one is half the way from 10 to 30, which is 20. Six more steps make two
        // seconds, there and back.
        Step(2);
        Assert.That(
            (rectangle.anchoredPosition, rectangle.pivot, rectangle.sizeDelta),
            Is.EqualTo((new Vector2(0, 20), new Vector2(0.5f), new Vector2(100)))
        );
        Step(6);
        Assert.That(rectangle.anchoredPosition, Is.EqualTo(new Vector2(0, 10)));

        // The same settings now give the start, so the position is 30 straight away. One frame of
        // delay and one of movement lead back to 10.
        Tweening.RectTweenFrom(rectangle, frame, settings, delay: frame);
        Assert.That(rectangle.anchoredPosition, Is.EqualTo(new Vector2(0, 30)));
        Step(2);
        Assert.That(rectangle.anchoredPosition, Is.EqualTo(new Vector2(0, 10)));
    }

    [Test]
    public void StoppingAllTweensVisitsEachOnce()
    {
        var others = new Tweening.TweenReference[2];
        others[0] = Tweening.ScaleTo(_thing, 1, Vector3.One).SetCompletionHandler(Tell("first")).GetReference();
        others[1] = Tweening.ScaleTo(_thing, 1, Vector3.One).SetCompletionHandler(Tell("second")).GetReference();
        Tweening
            .ScaleTo(_thing, 1, Vector3.One)
            .SetCompletionHandler(() =>
            {
                // The pass reaches this tween before the second one, which is stopped here without
                // completion and so must not be told. The tween started next must not be caught by
                // the same pass; it ends with the following step.
                others[1].Stop(complete: false);
                Tweening.ScaleTo(_thing, frame, Vector3.One).SetCompletionHandler(Tell("new"));
            });
        Tweening.StopAllTweens(complete: true);
        Assert.That(_told, Is.EqualTo("first "));
        Step(1);
        Assert.That(_told, Is.EqualTo("first new "));
    }

    [Test]
    public void ACustomActionMayCompleteItsOwnTween()
    {
        // Assigned first because the lambda captures the variable. By the time the action runs, it
        // holds the real reference.
        Tweening.TweenReference reference = default;
        reference = Tweening
            .CustomAction(
                _thing,
                1,
                (_, share) =>
                {
                    _told += share + " ";
                    // Completing calls the action again with a share of 1, which gets here a
                    // second time. That nested call must do nothing, or the action would call
                    // itself without end. The result is one "1" and one "end".
                    reference.Stop(complete: true);
                },
                easeFunction: TweenEasing.Linear.EaseNone
            )
            .SetCompletionHandler(Tell("end"))
            .GetReference();
        Step(2);
        Assert.That(_told, Is.EqualTo("0.25 1 end "));
    }

    [Test]
    public void ACustomActionMayStartAnotherTween()
    {
        Tweening.TweenReference reference = default;
        reference = Tweening
            .CustomAction(
                _thing,
                1,
                (_, _) =>
                {
                    // Completing the tween below runs this action, which stops that same tween
                    // without completion and may free its object for the tween started next. The
                    // outer call must then neither report "end" nor touch the new tween.
                    reference.Stop(complete: false);
                    Tweening.PositionTo(_thing, 1, Vector3.UnitX).SetCompletionHandler(Tell("next")).GetReference().Stop(complete: true);
                }
            )
            .SetCompletionHandler(Tell("end"))
            .GetReference();
        reference.Stop(complete: true);
        Assert.That((_thing.position.X, _told), Is.EqualTo((1, "next ")));
    }

    [Test]
    public void UnscaledTweensRunWhileTheGameIsPaused()
    {
        // Lets ten seconds pass first, so a tween that measured unscaled time from the start of
        // the game would jump to its end at once.
        Step(40);
        Time.scale = 0;
        Tweening.PositionTo(_thing, 1, Vector3.UnitX, easeFunction: TweenEasing.Linear.EaseNone, ignoreTimescale: true);
        Step(1);
        Assert.That(_thing.position.X, Is.EqualTo(0.25f), "its first step is one frame, not the time since the start");
    }

    /// <summary>
    /// Only builds the handler; the word is added when the handler is called.
    /// </summary>
    private Action Tell(string what) => () => _told += what + " ";

    private static void Step(int frames) => RunFrames(frames, frame);
}
