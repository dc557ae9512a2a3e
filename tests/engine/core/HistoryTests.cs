/*
 * Checks how StateRecorder keeps states by time, finds the pair around a moment and replays a
 * span. Record fills a recorder, and the tests then query it.
 */
namespace Tests.Core;

public sealed class HistoryTests
{
    private sealed class State : RecordedState<State>;

    private static StateRecorder<State> Record(int maxCount, params double[] times)
    {
        var recorder = new StateRecorder<State>(maxCount);
        foreach (double time in times)
            recorder.RecordState(time);
        return recorder;
    }

    /// <summary>
    /// The states are recorded as 1, 3, 2 and must be found in order of time. A state exactly at
    /// the time counts as the next one: time 2 lies at share 1 between 1 and 2.
    /// </summary>
    [TestCase(2.5, 2, 3, 0.5f), TestCase(2, 1, 2, 1), TestCase(3.5, 3, null, 0), TestCase(1, null, null, 0)]
    public void ATimeFallsBetweenTwoRecordedStates(double time, double? previous, double? next, float share)
    {
        var found = Record(10, 1, 3, 2).FindStatesAtTime(time);
        Assert.That((found.previousState?.time, found.nextState?.time, found.normalizedTime), Is.EqualTo((previous, next, share)));
    }

    [Test]
    public void AFullHistoryForgetsTheOldest()
    {
        var recorder = Record(2, 1, 2, 3);
        // State 1 was pushed out by the third, so nothing precedes 2.
        Assert.That((recorder.FindPrecedingState(2.5)!.time, recorder.FindPrecedingState(2)), Is.EqualTo((2, (State?)null)));
        recorder.Clear();
        Assert.That(recorder.GetLastState(), Is.Null);
    }

    /// <summary>
    /// A state lasts until the next one or the end of the span: from 0 to 9, state 3 lasts 6. Spans
    /// that are reversed or end at the first state report nothing.
    /// </summary>
    [TestCase(1.5, 2.5, "1 for 0.5, 2 for 0.5"), TestCase(0, 9, "1 for 1, 2 for 1, 3 for 6"), TestCase(1.2, 1.4, "1 for 0.2")]
    [TestCase(0, 0.5, ""), TestCase(0, 1, ""), TestCase(2.5, 1.5, "")]
    public void AReplayReportsTheDurationOfEachState(double from, double to, string expected)
    {
        var story = new List<string>();
        Record(10, 1, 2, 3).ReplayStates(from, to, (state, duration) => story.Add($"{state.time} for {duration:0.##}"));
        Assert.That(string.Join(", ", story), Is.EqualTo(expected));
    }
}
