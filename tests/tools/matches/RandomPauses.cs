using Tests.OfNetwork;

namespace Tests;

/// <summary>Lets the clients of a match pause at random: each misses some frames, and then has one as long as all of them.</summary>
/// <param name="chance">That a client pauses, in each frame.</param>
internal sealed class RandomPauses(NetworkMatch match, RandomGenerator random, float chance)
{
    private const int longest = 100; // frames
    private const double frameDuration = 0.02;

    private readonly record struct Pause(Peer client, int start, int end);

    private readonly List<Pause> _pauses = [];
    private int _frame;

    /// <summary>Before each frame of the match.</summary>
    public void Update()
    {
        _frame++;
        foreach (var pause in _pauses.FindAll(pause => pause.end <= _frame))
            End(pause);
        foreach (var client in match.clients.ToArray())
            if (random.Value() < chance)
            {
                match.clients.Remove(client);
                _pauses.Add(new(client, _frame, _frame + random.Range(3, longest)));
            }
    }

    public void EndAll()
    {
        _frame++;
        foreach (var pause in _pauses.ToArray())
            End(pause);
    }

    private void End(Pause pause)
    {
        _pauses.Remove(pause);
        match.clients.Add(pause.client);
        pause.client.RunFrame((_frame - pause.start) * frameDuration);
    }
}
