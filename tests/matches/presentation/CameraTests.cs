/*
 * Checks how a camera rig follows a target and how a transform shakes. Before each test a rig is
 * loaded from a sheet and pointed at a Runner, whose position and velocity the tests set by hand.
 * After a frame they compare the rig's place, or the target's place in the picture, with the
 * geometry of the view. The shake tests use an object of their own from MakeShaken and measure how
 * far it strays from its rest.
 */
using System.Numerics;
using Game;

namespace Tests.OfPresentation;

public sealed class CameraTests : EngineTest
{
    private sealed class Runner : ICameraFollowTarget
    {
        public Vector3 cameraFollowPosition { get; set; }
        public Vector3 cameraFollowVelocity { get; set; }
        public float cameraFollowRadius => 1.05f;
    }

    /// <summary>
    /// Shared by the tests, which is why the setup resets both its position and its velocity.
    /// </summary>
    private readonly Runner _runner = new();
    private CameraFollow _rig = null!;

    [SetUp]
    public void MakeACamera()
    {
        // The scale range of (1, 1) keeps the speed from changing the distance unless a test
        // widens it.
        var content = TestSheets.ReadCorrect(
            """
            template Rig
              + CameraFollow  camera=Eye/Camera  targetRadiusScaleRange=(1, 1)
              Eye
                + Camera
            """
        );
        _rig = SceneObject.Copy(content.Load<CameraFollow>("Rig")!);
        _runner.cameraFollowPosition = new(3, 4, 0);
        _runner.cameraFollowVelocity = default;
        _rig.target = _runner;
    }

    /// <summary>
    /// The target's radius of 1.05 has to fit the narrower side. In a wide picture that is the
    /// height: 1.05 / sin 30° = 2.1. At aspect 0.5 half the width spans atan(0.5 * tan 30°) =
    /// 16.1°, and 1.05 / sin 16.1° = 3.7858. An aspect of 0.3 gives the same, so narrower pictures
    /// move the camera no farther away.
    /// </summary>
    [TestCase(60, 1.78f, 2.1f), TestCase(60, 0.5f, 3.7858f), TestCase(60, 0.3f, 3.7858f), TestCase(60, 4.3f, 1.05f)]
    public void TheScreenDeterminesTheDistance(float fieldOfView, float aspect, float distance)
    {
        _rig.camera.fieldOfView = fieldOfView;
        _rig.camera.aspect = aspect;
        RunFrames();
        Assert.That(Vector3.Distance(_rig.transform.position, new(3, 4, -distance)), Is.LessThan(0.0001f));
    }

    [Test]
    public void TheCameraZoomsOutAndLeadsAFastTarget()
    {
        _rig.targetLeadTimeRange = new(0, 4);
        _rig.targetRadiusScaleRange = new(1, 3);
        _rig.targetLeadVelocityRange = _rig.targetRadiusVelocityRange = new(0, 10);
        // Speed 5 is the middle of 0 to 10, so the lead is 2 and the radius scale 2. The lead is
        // added as a way, 3 + 2 = 5; taken as seconds it would put the camera at 3 + 2 * 5 = 13.
        _runner.cameraFollowVelocity = new(5, 0, 0);
        RunFrames();
        Assert.That(_rig.transform.position.X, Is.EqualTo(5).Within(0.0001f), "half the way of each range");
        Assert.That(_rig.transform.position.Z, Is.EqualTo(-2 * 1.05f / MathF.Sin(_rig.camera.fieldOfView / 360 * MathF.PI)).Within(0.001f));
    }

    [Test]
    public void ATiltedCameraMayShowAsMuchGroundBehindTheTargetAsAhead()
    {
        var back = new Vector3(-20, 0, 0);
        // Equal ends make the tilt independent of the speed.
        _rig.targetRotationRange = new(back, back);
        RunFrames();
        var inTheMiddle = _rig.camera.ToViewport(_runner.cameraFollowPosition);
        _rig.centerPercentage = 1;
        RunFrames();
        var shifted = _rig.camera.ToViewport(_runner.cameraFollowPosition);
        Assert.That(
            (inTheMiddle.X, inTheMiddle.Y, shifted.X),
            Is.EqualTo((0.5f, 0.5f, 0.5f)).Using<float>(static (a, b) => MathF.Abs(a - b) < 0.0001f)
        );
        // The upper half of a tilted picture covers more ground than the lower. To even that out
        // the camera moves back, and the target rises above the middle.
        Assert.That(shifted.Y, Is.GreaterThan(0.5f));
    }

    [Test]
    public void AShakeEndsExactlyAtRest()
    {
        var shaken = MakeShaken();
        shaken.Shake(Settings(1, duration: 0.3f));
        var farthest = 0f;
        for (double start = Time.time; Time.time < start + 0.2; )
        {
            RunFrames();
            farthest = MathF.Max(farthest, MathF.Abs(shaken.transform.localPosition.X - 2));
        }
        // Starts about 0.2 s into the first shake. After 16 frames that one is over while this one
        // still runs; 8 more end both.
        shaken.Shake(Settings(0.01f, duration: 0.3f));
        Assert.That(farthest, Is.InRange(0.1f, 1));
        RunFrames(16);
        Assert.That(shaken.transform.localPosition.X, Is.Not.EqualTo(2), "the later one goes on");
        RunFrames(8);
        // The tolerance is for the float, the angle, where 340 is the -20 of the start. The
        // position is compared as a vector, without tolerance.
        Assert.That(
            (shaken.transform.localPosition, shaken.transform.localEuler.X),
            Is.EqualTo((new Vector3(2, 0, 0), 340)).Using<float>(static (a, b) => MathF.Abs(a - b) < 0.001f)
        );
    }

    [TestCase(TransformShakeCombineMode.Max, 1), TestCase(TransformShakeCombineMode.Add, 1.5f)]
    public void OverlappingShakesCombine(TransformShakeCombineMode mode, float farthest)
    {
        var shaken = MakeShaken();
        // Far shorter than a frame, so that 500 frames see many different offsets and some come
        // close to the limit: 1 for the larger shake alone, 1 + 0.5 for the sum.
        shaken.shakeInterval = 0.001f;
        shaken.Shake(Settings(1, duration: 100));
        shaken.Shake(Settings(0.5f, duration: 100) with { translationCombineMode = mode });
        var seen = 0f;
        for (int frame = 0; frame < 500; frame++)
        {
            RunFrames();
            seen = MathF.Max(seen, MathF.Abs(shaken.transform.localPosition.X - 2));
        }
        Assert.That(seen, Is.InRange(farthest * 0.95f, farthest));
    }

    [Test]
    public void AnObjectHiddenDuringAShakeCanShakeAgain()
    {
        var shaken = MakeShaken();
        shaken.Shake(Settings(1, duration: 100));
        RunFrames(5);
        // Hiding has to put the object back to its rest and drop the shake, which had most of its
        // 100 s left.
        shaken.sceneObject.SetActive(false);
        shaken.sceneObject.SetActive(true);
        Assert.That(shaken.transform.localPosition.X, Is.EqualTo(2));
        shaken.Shake(Settings(1, duration: 1));
        RunFrames(8);
        Assert.That(shaken.transform.localPosition.X, Is.Not.EqualTo(2));
    }

    private static TransformShake MakeShaken()
    {
        var shaken = new SceneObject("Shaken");
        // The rest is not zero, so a shake that sets the pose instead of adding to it would show.
        // It is in place before the component is added.
        shaken.transform.localPosition = new(2, 0, 0);
        shaken.transform.localEuler = new(-20, 0, 0);
        return shaken.AddComponent<TransformShake>();
    }

    private static TransformShakeSettings Settings(float distance, float duration) =>
        new()
        {
            translation = new(new(-distance, 0, 0), new(distance, 0, 0)),
            rotation = new(new(-distance), new(distance)),
            duration = duration,
        };
}
