using LiteNetLib;

namespace Utilities.Networking;

/// <summary>One peer, with a number that is never given again, and what its messages tell about their age.</summary>
public class Connection
{
    private const float latestPingShare = 0.25f;
    // What got lost holds up all that follows, so it goes out again as soon as word of it is overdue: the far side answers
    // with its next frame.
    private const float resendRoundTrips = 1f, resendDelayMS = 40, firstResendDelayMS = 200;

    private static int _currentConnectionId;

    public readonly int id = _currentConnectionId++;
    internal readonly NetPeer peer;
    internal readonly ConnectionClock clock;

    private float? _ping;

    /// <summary>The round trip in milliseconds. The library's own average takes a ping that got lost for a very long one.</summary>
    public int ping => (int?)_ping ?? NetworkSimulation.current?.roundTripTime ?? peer.RoundTripTime;

    internal Connection(NetPeer peer)
    {
        this.peer = peer;
        clock = new ConnectionClock(NetworkSimulation.current?.milliseconds ?? ConnectionClock.GetSystemMilliseconds);
        if (NetworkSimulation.current != null) clock.OnPingAnswered(roundTrip: 0, difference: 0);
    }

    /// <summary>For a peer that has answered no ping yet.</summary>
    internal static void Prepare(NetPeer peer) => (peer.ResendRttMultiplier, peer.ResendFixedDelay) = (0, firstResendDelayMS);

    /// <param name="difference">Milliseconds by which the peer's clock is ahead.</param>
    internal void OnPingAnswered(int roundTrip, long difference)
    {
        _ping = _ping + (roundTrip - _ping) * latestPingShare ?? roundTrip;
        peer.ResendFixedDelay = _ping.Value * resendRoundTrips + resendDelayMS;
        clock.OnPingAnswered(roundTrip, difference);
    }

    public void WriteRemoteDelay(BitWriter writer) => writer.Write(clock.stamp);

    /// <summary>Milliseconds since the peer wrote the message.</summary>
    public int ReadRemoteDelay(BitReader reader) => clock.GetAge(reader.ReadInt());
}
