/*
 * Checks which stored inputs a playback from a given time passes on, and for how long.
 */
namespace Tests.OfNetwork;

public class InputStateTests
{
    private sealed class Stick : NetworkInputState<Stick>;

    [TestCase(99, null), TestCase(100, 100), TestCase(130, 100), TestCase(500, 150)]
    public void StoredInputsAreReplayedFromATimestamp(int from, int? found)
    {
        var inputs = new NetworkInputStateStack<Stick>(maxStates: 2);
        // Three go into a stack for two: 50 drops out, so 99 finds nothing.
        foreach (var timestamp in new[] { 50, 100, 150 })
            inputs.AddInputState(timestamp);
        var state = inputs.GetStateAtTimestamp(from);
        Assert.That(state?.timestamp, Is.EqualTo(found));
        if (state == null)
            return;
        var played = new List<(int, int)>();
        inputs.PlaybackFromState(
            state,
            delay: 10,
            170,
            (stick, seconds) => played.Add((stick.timestamp, (int)MathF.Round(seconds * 1000)))
        );
        // The delay moves the start: 110 to 150 is 40 ms and 150 to 170 is 20, or from the later
        // state 160 to 170 is 10.
        Assert.That(played, Is.EqualTo(found == 100 ? new[] { (100, 40), (150, 20) } : [(150, 10)]));
    }
}
