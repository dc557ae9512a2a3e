/*
 * Checks tweens that change a component's value frame by frame: delay, restart, completion
 * callbacks and the end of the owning component. A test starts a tween, passes frames of a quarter
 * second with Step, and compares the value reached and the callbacks, which Tell writes into _told
 * and Pulse into heard. Durations are multiples of the frame, so the steps in between are easy to
 * foretell.
 */
using System.Numerics;
using Glidework;

namespace Tests.OfUi;

public sealed class ComponentTweenTests : EngineTest
{
    private const float frame = 0.25f; // exact in binary, so that sums have no rounding error

    /// <summary>A component with a serialised tween.</summary>
    public sealed class Pulse : Component
    {
        [Authored]
        private SerializedTransformScaleTween _tween = new();

        public bool heard { get; private set; }

        public SerializedTransformScaleTween tween => _tween;

        public void Begin(Transform target) => _tween.Start(target, Hear);

        private void Hear() => heard = true;
    }

    private Transform _thing = null!;
    private string _told = "";

    [SetUp]
    public void MakeAThing()
    {
        _thing = new SceneObject("Thing").transform;
        _told = "";
    }

    [Test]
    public void RectTransformTweensReachTheirValues()
    {
        var rectangle = UiTest.Open("template Panel sizeDelta=(100, 100) pivot=(0, 0)");
        var tween = new RectTransformPivotTween();
        // The delay takes two frames of 0.25 s and the duration four, so the pivot reads 0 twice
        // and then rises by a quarter per frame.
        tween.Start(rectangle, new(Vector2.One, default, duration: 1, delay: 0.5f), Tell("end"));
        var seen = new List<float>();
        for (int i = 0; i < 6; i++)
        {
            Step();
            seen.Add(rectangle.pivot.X);
        }
        Assert.That((string.Join(' ', seen), _told, tween.active), Is.EqualTo(("0 0 0.25 0.5 0.75 1", "end ", false)));
    }

    /// <summary>
    /// The angle follows the plain numbers, not the shorter way round: half way from 350 to 10 is
    /// 180, not 0.
    /// </summary>
    [TestCase(350, 10, "180")]
    [TestCase(10, 90, "50")]
    public void RotationTweensInterpolateEachEulerAngle(float from, float to, string halfWay)
    {
        _thing.localEuler = new(0, 0, from);
        new TransformRotationTween().Start(_thing, new(new(0, 0, to), local: true, default, duration: 0.5f), null);
        Step();
        Assert.That(_thing.localEuler.Z.ToString("F0"), Is.EqualTo(halfWay));
    }

    [Test]
    public void RestartingATweenBeginsAtTheCurrentValue()
    {
        var tween = new TransformPositionTween();
        tween.Start(_thing, To(4, duration: 1), Tell("first"));
        Step(2);
        // Two frames have brought it to 2. The new run covers 2 to 4 in half a second, so one
        // frame gives 3, and the first callback is dropped.
        tween.Start(_thing, To(4, duration: 0.5f), Tell("second"));
        Step();
        Assert.That((_thing.position.X, _told), Is.EqualTo((3, "")), "from where it was");
        tween.Stop();
        Step(4);
        Assert.That((_thing.position.X, _told), Is.EqualTo((3, "")));
    }

    [Test]
    public void ACompletionHandlerMayRestartATweenThatEndsInTheSameFrame()
    {
        TransformPositionTween first = new(),
            second = new();
        first.Start(
            _thing,
            To(1, frame),
            () =>
            {
                _told += "first ";
                // second has also run its time in this frame. Its old callback must still be told,
                // while the new run has to stay active and start from the 1 that first has
                // reached: half way to 5 is 3.
                second.Start(_thing, To(5, duration: 0.5f), Tell("again"));
            }
        );
        second.Start(new SceneObject("Other").transform, To(1, frame), Tell("second"));
        Step();
        Assert.That((_told, second.active), Is.EqualTo(("first second ", true)));
        Step();
        Assert.That(_thing.position.X, Is.EqualTo(3), "it moves, and does not just end");
        Step();
        Assert.That(_told, Is.EqualTo("first second again "));
    }

    [Test]
    public void ATweenStopsWithItsComponent()
    {
        var content = TestSheets.ReadCorrect(
            """
            asset Large : Vector3TweenValuesAsset  values={value=(2, 2, 2) duration=0.5}
            template Panel
              + Pulse tween=Large
            """
        );
        var pulse = Make();
        var other = Make();
        pulse.Begin(pulse.transform);
        other.Begin(_thing);
        Step();
        // other scales _thing, not itself, so its tween's target lives on. The tween still has to
        // stop, though two more frames would have finished it, and heard stays false.
        SceneObject.Destroy(other.sceneObject);
        Step(2);
        Assert.That((pulse.transform.localScale.X, pulse.heard, other.heard, other.tween.active), Is.EqualTo((2, true, false, false)));

        Pulse Make() => SceneObject.Copy(content.Load<Pulse>("Panel")!);
    }

    private static TransformTweenValues To(float x, float duration) => new(new(x, 0, 0), local: false, default, duration);

    private Action Tell(string what) => () => _told += what + " ";

    private static void Step(int frames = 1) => RunFrames(frames, frame);
}
