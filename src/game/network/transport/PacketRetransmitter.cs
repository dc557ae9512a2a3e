using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Handles packet loss: retransmits the reliable packets to one peer that were not acknowledged in time. A lost packet
/// blocks all that follow, and a tank stops when its inputs stay unanswered for half a second, which is enough for one
/// loss but not for two in a row. So every retransmit is sent twice.
/// </summary>
/// <param name="firstCopies">How many extra copies of each packet are sent before any loss is noticed.</param>
internal sealed class PacketRetransmitter(NetPeer peer, int firstCopies)
{
    private const double copyDelay = 0.01; // seconds; a copy is sent with the next frame
    private const double answerDelay = 0.04; // seconds; the peer acknowledges with its next frame
    private const float libraryDelayMS = 1000; // fallback while no frames run

    private readonly (double time, int copies)[] _plans = new (double, int)[SendWindow.size];
    private SendWindow? _window;
    private int _next; // the first packet that is not scheduled yet
    private double _lastTime = Time.unscaledTime;

    /// <summary>Turns off the library's own early retransmits, which also repeat packets that are merely slow.</summary>
    public static void Prepare(NetPeer peer)
    {
        peer.ResendRttMultiplier = 0;
        peer.ResendFixedDelay = libraryDelayMS;
    }

    /// <summary>Once per frame, before the library sends.</summary>
    /// <param name="ping">The round trip in milliseconds.</param>
    public void Update(int ping)
    {
        double now = Time.unscaledTime,
            patience = ping * 0.001 + answerDelay;
        if ((_window ??= SendWindow.Find(peer)) is { } window)
        {
            // Read them in this order: the library's threads advance both, and the oldest must not pass the end.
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
