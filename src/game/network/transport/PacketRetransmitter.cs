using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Decides when the reliable packets to one peer go out again. A lost one holds up all that follow, and a tank stops when its
/// inputs stay unanswered for half a second: time enough for one loss, but not for two in a row. So whatever is sent again is
/// sent twice.
/// </summary>
/// <param name="firstCopies">How often each packet is repeated before anybody misses it.</param>
internal sealed class PacketRetransmitter(NetPeer peer, int firstCopies)
{
    private const double copyDelay = 0.01; // a copy travels with the next frame
    private const double answerDelay = 0.04; // the far side confirms with its next frame
    private const float libraryDelayMS = 1000; // for when no frames run

    private readonly (double time, int copies)[] _plans = new (double, int)[SendWindow.size];
    private SendWindow? _window;
    private int _next; // the first packet without a plan
    private double _lastTime = Time.unscaledTime;

    /// <summary>Keeps the library from sending again what is only slow.</summary>
    public static void Prepare(NetPeer peer)
    {
        peer.ResendRttMultiplier = 0;
        peer.ResendFixedDelay = libraryDelayMS;
    }

    /// <summary>Once a frame, before the library sends.</summary>
    /// <param name="ping">The round trip in milliseconds.</param>
    public void Update(int ping)
    {
        double now = Time.unscaledTime,
            patience = ping * 0.001 + answerDelay;
        if ((_window ??= SendWindow.Find(peer)) is { } window)
        {
            // In this order: the library's threads move both on, and the oldest must not pass the end.
            int oldest = window.oldest,
                end = window.end;
            for (; _next != end; _next = SendWindow.GetNext(_next))
                Plan(_next, _lastTime, firstCopies, patience);
            for (int packet = oldest; packet != end; packet = SendWindow.GetNext(packet))
            {
                var (time, copies) = _plans[packet % SendWindow.size];
                if (now < time)
                    continue;
                window.SendAgain(packet);
                Plan(packet, now, copies > 0 ? copies - 1 : 1, patience);
            }
        }
        _lastTime = now;
    }

    private void Plan(int packet, double sentTime, int copies, double patience) =>
        _plans[packet % SendWindow.size] = (sentTime + (copies > 0 ? copyDelay : patience), copies);
}
