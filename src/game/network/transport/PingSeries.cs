namespace Utilities.Networking;

/// <summary>Pings one address of a game server several times, one after the other.</summary>
/// <param name="timeout">Seconds allowed to each ping.</param>
internal sealed class PingSeries(string? address, int port, float timeout)
{
    /// <summary>The lowest time in milliseconds; -1 when no ping was answered.</summary>
    public int best { get; private set; } = -1;

    /// <summary>The average of those that were answered; -1 when none was.</summary>
    public int average => _answers == 0 ? -1 : _total / _answers;

    private int _answers;
    private int _total;

    public Steps Run(int count)
    {
        for (int i = 0; i < count; i++)
        {
            using var ping = new ServerPing(address, port);
            double deadline = Time.time + timeout;
            while (!ping.isDone && Time.time < deadline)
                yield return Wait.Frame;
            if (ping.time >= 0)
                Add(ping.time);
        }
    }

    private void Add(int milliseconds)
    {
        _answers++;
        _total += milliseconds;
        best = best < 0 ? milliseconds : Math.Min(best, milliseconds);
    }
}
