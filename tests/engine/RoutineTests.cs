/*
 * Checks when routines start, wait, resume and stop, by comparing the log with an expected string.
 * Steps writes a numbered entry at each stage and a last one from its finally block, so the log
 * shows how far a routine came and that it was closed. StartRoutine runs the first step at once,
 * and later steps need frames. MakeHost creates a new host for each test.
 */
namespace Tests.OfEngine;

public sealed class RoutineTests : CallbackLogTest
{
    /// <summary>
    /// Both 1/64 and 2.5/64 are exact in binary, so rounding cannot shift a wait by a frame.
    /// </summary>
    private const double frame = 1 / 64.0;

    private Actor _host = null!;

    [SetUp]
    public void MakeHost() => _host = Make<Actor>("Host");

    private static Steps Steps(string name)
    {
        try
        {
            LogEvent(name + 1);
            yield return Wait.Frame;
            LogEvent(name + 2);
            yield return Wait.Seconds((float)(2.5 * frame));
            LogEvent(name + 3);
        }
        finally
        {
            // Runs at the normal end and also when the routine is stopped at one of its waits.
            LogEvent(name + "!");
        }
    }

    [Test]
    public void WaitsEndInTheNextFrameOrAfterTheirTime()
    {
        _host.update = () =>
        {
            _host.StartRoutine(Steps("a"));
            // Cleared so that the next update does not start a second routine.
            _host.update = null;
        };
        // The second step runs in frame 2 and its wait ends at 2 + 2.5 = 4.5, so the third must
        // come in frame 5.
        string[] frames = ["a1", "a2", "", "", "a3 a!", ""];
        foreach (var frame in frames)
            Assert.That(RunFramesAndTakeLog(), Is.EqualTo(frame));
    }

    [Test]
    public void ARoutineResumesInTheFrameInWhichTheAwaitedOneEnds()
    {
        _host.StartRoutine(Outer(Steps("a")));
        _host.StartRoutine(Outer(AtOnce()));
        // No frame has run yet. AtOnce ended within StartRoutine, so the second Outer went on
        // without waiting.
        Assert.That(TakeLog(), Is.EqualTo("a1 outer"));
        // Here a2 falls in frame 1, and 1 + 2.5 = 3.5 puts a3 in frame 4, together with the Outer
        // that awaits it.
        Assert.That(RunFramesAndTakeLog(4), Is.EqualTo("a2 a3 a! outer"));

        Steps Outer(Steps inner)
        {
            yield return Wait.For(_host.StartRoutine(inner));
            LogEvent("outer");
        }

        static Steps AtOnce()
        {
            yield break;
        }
    }

    [Test]
    public void StoppingARoutineResumesThoseThatAwaitIt()
    {
        Routine? inner = null;
        _host.StartRoutine(Outer());
        _host.StartRoutine(Outer());
        _host.StopRoutine(inner);
        Assert.That(RunFramesAndTakeLog(), Is.EqualTo("a1 a! outer outer"));

        Steps Outer()
        {
            // The first Outer starts the routine and the second finds it in inner, so both await
            // the same one.
            yield return Wait.For(inner ??= _host.StartRoutine(Steps("a")));
            LogEvent("outer");
        }
    }

    [TestCase("hide")]
    [TestCase("hide parent")]
    [TestCase("destroy")]
    [TestCase("stop")]
    public void ARoutineStopsWithItsHost(string how)
    {
        var parent = new SceneObject("Parent");
        _host.transform.SetParent(parent.transform);
        var steps = Steps("a");
        var routine = _host.StartRoutine(steps);
        switch (how)
        {
            case "hide":
                _host.sceneObject.SetActive(false);
                // Showing the object again must not revive the routine.
                _host.sceneObject.SetActive(true);
                break;
            case "hide parent":
                parent.SetActive(false);
                parent.SetActive(true);
                break;
            case "destroy":
                SceneObject.Destroy(parent);
                break;
            case "stop":
                // Stops by the iterator that was passed in, not by the Routine that StartRoutine
                // returned.
                _host.StopRoutine(steps);
                break;
        }
        // Checked before any frame runs, so the stop has to show at once.
        Assert.That(routine!.isRunning, Is.False);
        Assert.That(RunFramesAndTakeLog(5), Is.EqualTo("a1 a!"));
    }

    [Test]
    public void RoutinesRunOnADisabledComponentButNotOnAnInactiveObject()
    {
        _host.StartRoutine(Steps("a"));
        _host.enabled = false;
        Assert.That(RunFramesAndTakeLog(4), Is.EqualTo("a1 a2 a3 a!"));
        _host.sceneObject.SetActive(false);
        // On an inactive object StartRoutine returns null instead of a routine.
        Assert.That(_host.StartRoutine(Steps("b")), Is.Null);
    }

    [Test]
    public void ARoutineThatStopsItselfFinishesItsCurrentStep()
    {
        _host.StartRoutine(StopMyself());
        Assert.That(RunFramesAndTakeLog(2), Is.EqualTo("a1 still here a2"));

        Steps StopMyself()
        {
            // Stops this very routine during its first step. The step still runs on to its yield,
            // and the routine started on the next line is not affected.
            _host.StopRoutines();
            _host.StartRoutine(Steps("a"));
            LogEvent("still here");
            yield return Wait.Frame;
            LogEvent("never");
        }
    }

    [Test]
    public void AFailingRoutineStopsNoOther()
    {
        _host.StartRoutine(Fail());
        // Started after Fail and due in the same frame in which Fail throws, so a2 shows that the
        // exception did not end the frame's other routines.
        _host.StartRoutine(Steps("a"));
        RunFrames();
        Assert.That(TakeLog(), Is.EqualTo("a1 a2"));
        ExpectError("on purpose");

        static Steps Fail()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("on purpose");
        }
    }
}
