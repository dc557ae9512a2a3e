using LiteNetLib;

namespace Utilities.Networking;

/// <summary>One peer, with a number that is never given again, and what its messages tell about their age.</summary>
public class Connection
{
    private const float latestPingShare = 0.25f;

    // What a client sends is so little that it need not wait to hear of a loss.
    private const int clientCopies = 2;

    private static int _currentConnectionId;

    public readonly int id = _currentConnectionId++;
    internal readonly NetPeer peer;
    internal readonly ConnectionClock clock;

    private readonly PacketRetransmitter _retransmitter;
    private float? _ping;

    /// <summary>The round trip in milliseconds. The library's own average takes a ping that got lost for a very long one.</summary>
    public int ping => (int?)_ping ?? NetworkSimulation.current?.roundTripTime ?? peer.RoundTripTime;

    internal Connection(NetPeer peer)
    {
        this.peer = peer;
        _retransmitter = new(peer, NetworkTransportManager.isServer ? 0 : clientCopies);
        clock = new ConnectionClock(NetworkSimulation.current?.milliseconds ?? ConnectionClock.GetSystemMilliseconds);
        if (NetworkSimulation.current != null)
            clock.OnPingAnswered(roundTrip: 0, difference: 0);
    }

    internal void ResendWhatIsDue() => _retransmitter.Update(ping);

    /// <param name="difference">Milliseconds by which the peer's clock is ahead.</param>
    internal void OnPingAnswered(int roundTrip, long difference)
    {
        _ping = _ping + (roundTrip - _ping) * latestPingShare ?? roundTrip;
        clock.OnPingAnswered(roundTrip, difference);
    }

    public void WriteRemoteDelay(BitWriter writer) => writer.Write(clock.stamp);

    /// <summary>Milliseconds since the peer wrote the message.</summary>
    public int ReadRemoteDelay(BitReader reader) => clock.GetAge(reader.ReadInt());
}
