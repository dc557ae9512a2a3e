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
    private const double clientAnswerDelay = 0.04; // seconds; a client acknowledges with its next frame
    private const double serverAnswerDelay = 0.09; // a server does so in every second frame, at half the clients' frame rate
    private const float libraryDelayMS = 1000; // fallback while no frames run
    private const int quickRetries = 3; // after these the delay doubles each time
    private const double longestDelay = 1;
    private const float absenceMS = 500;
    private const double acknowledgeTimeout = 10;

    /// <summary>Ten seconds of a full match at 60 frames a second.</summary>
    private const int maxWaitingMessages = 2000;

    /// <param name="firstTime">When the packet was sent first.</param>
    /// <param name="nextTime">When it is sent again.</param>
    /// <param name="copies">How many copies follow before the next wait for an acknowledgement.</param>
    /// <param name="retries">How often it was sent again in vain.</param>
    private readonly record struct Plan(double firstTime, double nextTime, int copies, int retries = 0);

    private readonly Plan[] _plans = new Plan[SendWindow.size];
    private SendWindow? _window;
    private int _next; // the first packet that is not scheduled yet
    private double _lastTime = Time.unscaledTime;
    private bool _isAbsent;
    private bool _holdsAcknowledgement;

    /// <summary>The peer does not acknowledge what it is sent, or not as fast as it comes.</summary>
    public bool hasFailed { get; private set; }

    public int sentPackets { get; private set; }

    /// <summary>Those that were not acknowledged in time. The library's own count includes every packet that is still under way.</summary>
    public int lostPackets { get; private set; }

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
            patience = ping * 0.001 + (NetworkTransportManager.isServer ? clientAnswerDelay : serverAnswerDelay);
        if ((_window ??= SendWindow.Find(peer)) is { } window)
        {
            // Read them in this order: the library's threads advance both, and the oldest must not pass the end.
            int oldest = window.oldest,
                end = window.end;
            for (; _next != end; _next = SendWindow.GetNext(_next))
            {
                _plans[_next % SendWindow.size] = new(_lastTime, _lastTime + (firstCopies > 0 ? copyDelay : patience), firstCopies);
                sentPackets++;
            }
            bool isBack = TakeReturn();
            for (int packet = oldest; packet != end; packet = SendWindow.GetNext(packet))
            {
                ref var plan = ref _plans[packet % SendWindow.size];
                if (now < plan.nextTime && !isBack)
                    continue;
                if (plan is { copies: 0, retries: 0 } && window.IsWaiting(packet))
                    lostPackets++;
                window.SendAgain(packet);
                plan = isBack ? new(plan.firstTime, now + patience, copies: 0) : GetNextPlan(plan, now, patience);
            }
            hasFailed =
                (oldest != end && now - _plans[oldest % SendWindow.size].firstTime > acknowledgeTimeout)
                || peer.GetPacketsCountInReliableQueue(ordered: true) > maxWaitingMessages;
            if (NetworkTransportManager.isServer)
                PaceAcknowledgements(window, isWaiting: oldest != end);
        }
        _lastTime = now;
    }

    /// <summary>
    /// A server acknowledges in every second frame only: clients send in each of theirs, and one acknowledgement covers all packets so
    /// far. The library would forget one that is held while no packet of ours waits.
    /// </summary>
    private void PaceAcknowledgements(SendWindow window, bool isWaiting)
    {
        if (_holdsAcknowledgement)
            window.mustAcknowledge = true; // not |=, which could undo what a thread of the library sets meanwhile
        _holdsAcknowledgement = !_holdsAcknowledgement && isWaiting && window.mustAcknowledge;
        if (_holdsAcknowledgement)
            window.mustAcknowledge = false;
    }

    /// <summary>True when the peer is heard again after a silence: what it missed cannot wait for a late retry.</summary>
    private bool TakeReturn()
    {
        bool wasAbsent = _isAbsent;
        _isAbsent = peer.TimeSinceLastPacket > absenceMS;
        return wasAbsent && !_isAbsent;
    }

    private static Plan GetNextPlan(Plan plan, double now, double patience)
    {
        if (plan.copies > 1)
            return plan with { nextTime = now + copyDelay, copies = plan.copies - 1 };
        if (plan.copies == 1)
            return plan with { nextTime = now + GetDelay(plan.retries, patience), copies = 0 };
        int retries = plan.retries + 1;
        return retries <= quickRetries
            ? plan with
            {
                nextTime = now + copyDelay,
                copies = 1,
                retries = retries,
            }
            : plan with
            {
                nextTime = now + GetDelay(retries, patience),
                retries = retries,
            };
    }

    private static double GetDelay(int retries, double patience) =>
        retries <= quickRetries ? patience : Math.Max(patience, Math.Min(patience * Math.Pow(2, retries - quickRetries), longestDelay));
}
