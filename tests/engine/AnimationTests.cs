/*
 * Steps the engine by hand with RunFrames and checks how animations, animators, particle systems
 * and rigid bodies respond to the time that has passed. The animation tests share two helpers: Lid
 * makes a two-second clip, and Chest builds the objects which the tracks of that clip refer to by
 * name. The other tests make the single component they need. Frame lengths are chosen so that the
 * expected states can be worked out by hand.
 */
using System.Numerics;

namespace Tests.OfEngine;

/// <summary>Animations, particles and rigid bodies advance without a window.</summary>
public sealed class AnimationTests : EngineTest
{
    private const float tolerance = 0.001f;

    private static AnimationClip Lid(bool loop = false) =>
        new()
        {
            name = "Open",
            length = 2,
            loop = loop,
            tracks =
            [
                new()
                {
                    // Names a child of the animated object. The second track has no target and so
                    // acts on the animated object itself, where "Light" is the name of a
                    // component.
                    target = "Lid",
                    property = "rotation.x",
                    curve = new([new(0, 0), new(2, -120)]),
                },
                new() { property = "Light.width", curve = new([new(0, 1), new(2, 3)]) },
            ],
        };

    private static Animation Chest(AnimationClip clip)
    {
        var chest = new SceneObject("Chest");
        new SceneObject("Lid", chest.transform);
        // The component's name, not its type, has to match the "Light" in the track's property.
        chest.AddComponent<FlatRenderer>().name = "Light";
        var animation = chest.AddComponent<Animation>();
        animation.clip = clip;
        return animation;
    }

    [Test]
    public void AnimationsAdvanceWithoutAWindow()
    {
        var animation = Chest(Lid());
        animation.Play();
        // 64 steps of 1/64 are exactly one second in binary, half of the clip, so an exact
        // comparison works. The 65 steps below bring the total to 129/64, just past the end at 2.
        RunFrames(64, 1 / 64.0);
        Assert.That((animation.isPlaying, animation.state!.normalizedTime), Is.EqualTo((true, 0.5f)));
        RunFrames(65, 1 / 64.0);
        Assert.That(animation.isPlaying, Is.False);
    }

    [Test]
    public void SamplingAppliesThePoseAtOnceAlsoBeyondNinetyDegrees()
    {
        var animation = Chest(Lid());
        // Sets the time without Play or a frame, so the pose can only come from Sample.
        animation.state!.normalizedTime = 1;
        animation.Sample();
        var lid = animation.transform.GetChild(0);
        // At the end of the track the lid is turned by -120 degrees about x, which takes up to (0,
        // cos 120, -sin 120), or (0, -0.5, -0.866).
        Assert.That(Vector3.Distance(lid.up, new(0, -0.5f, -MathF.Sqrt(0.75f))), Is.LessThan(tolerance));
        Assert.That(animation.GetComponent<FlatRenderer>()!.width, Is.EqualTo(3).Within(tolerance));
    }

    [Test]
    public void ADisabledAnimationStateKeepsItsTime()
    {
        var animation = Chest(Lid(loop: true));
        var state = animation["Open"]!;
        state.enabled = true;
        state.normalizedTime = 0.25f;
        state.enabled = false;
        // One second passes, half of the two-second loop, so a state that still ran would stand at
        // 0.75.
        RunFrames(10, 0.1);
        Assert.That(state.normalizedTime, Is.EqualTo(0.25f).Within(tolerance));
    }

    [TestCase(false, "start middle end ")]
    [TestCase(true, "start middle end start middle ")]
    public void AClipTellsOfItsEventsOnce(bool loop, string told)
    {
        var clip = Lid(loop);
        // 13 frames of 0.25 last 3.25 seconds. Without a loop each event comes once. With it the
        // clip wraps at 2, so start comes again at 2 and middle at 3, while end would be due at
        // 3.5.
        clip.events = [new() { name = "start" }, new() { time = 1, name = "middle" }, new() { time = loop ? 1.5f : 2, name = "end" }];
        var animation = Chest(clip);
        string heard = "";
        animation.onClipEvent += name => heard += name + " ";
        animation.Play();
        RunFrames(13, 0.25);
        Assert.That(heard, Is.EqualTo(told));
        heard = "";
        animation.Stop();
        // Events heard while the animation is stopped would be left in the text and fail the last
        // comparison.
        RunFrames(2, 0.25);
        animation.Play();
        RunFrames(13, 0.25);
        Assert.That(heard, Is.EqualTo(told), "again");
    }

    [Test]
    public void AnAnimatorPlaysOneStateAtATimeAndFromItsBeginning()
    {
        var animator = new SceneObject("Camera").AddComponent<Animator>();
        AnimationClip near = new() { name = "Near" },
            shake = new() { name = "Shake" };
        animator.states =
        [
            new() { name = "Entry", clip = near },
            new()
            {
                name = "Shake",
                clip = shake,
                trigger = "Hit",
            },
        ];
        animator.PlayState("Entry");
        RunFrames(2, 0.25);
        animator.SetTrigger("Hit");
        // The indexer takes the name of a clip, so the state "Entry" is found as "Near". No frame
        // runs after SetTrigger, so the change of state has to be immediate.
        Assert.That((animator["Near"]!.enabled, animator["Shake"]!.enabled), Is.EqualTo((false, true)));
        animator.PlayState("Entry");
        // Near had played for half a second, so a time of 0 shows that PlayState rewinds it.
        Assert.That((animator["Near"]!.time, animator["Shake"]!.enabled), Is.EqualTo((0, false)));
    }

    [Test]
    public void ParticleSystemsPlayAndStopWithTheirChildren()
    {
        var outer = new SceneObject("Blast").AddComponent<ParticleSystem>();
        var inner = new SceneObject("Sparks", outer.transform).AddComponent<ParticleSystem>();
        outer.duration = 1;
        inner.duration = 0.5f;
        outer.Play();
        RunFrames(1, 0.2);
        Assert.That((outer.isPlaying, inner.isPlaying), Is.EqualTo((true, true)));
        // The total is now 0.6 seconds, past the inner duration of 0.5 but short of the outer 1.
        RunFrames(2, 0.2);
        Assert.That((outer.isPlaying, inner.isPlaying), Is.EqualTo((true, false)));
        outer.Stop();
        Assert.That(outer.isPlaying, Is.False);
    }

    [Test]
    public void ARigidBodyMovesOnlyBetweenItsReleaseAndHalt()
    {
        var piece = new SceneObject("Piece").AddComponent<RigidBody>();
        piece.mass = 2;
        piece.gravity = default;
        // An impulse of (4, 0, -2) on mass 2 gives a velocity of (2, 0, -1). The body is still
        // kinematic and stays put, but the impulse is kept until its release.
        piece.AddImpulse(new(4, 0, -2));
        RunFrames(1, 0.25);
        Assert.That(piece.transform.position, Is.EqualTo(Vector3.Zero));
        piece.isKinematic = false;
        // One second at (2, 0, -1) per second gives the expected position. Gravity was set to zero
        // so that nothing bends the path.
        RunFrames(4, 0.25);
        Assert.That(Vector3.Distance(piece.transform.position, new(2, 0, -1)), Is.LessThan(tolerance));
        piece.Halt();
        RunFrames(4, 0.25);
        Assert.That(Vector3.Distance(piece.transform.position, new(2, 0, -1)), Is.LessThan(tolerance));
    }
}
