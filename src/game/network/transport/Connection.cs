using LiteNetLib;

namespace Utilities.Networking;

/// <summary>One peer, with an id that is never reused, its ping and its clock.</summary>
public class Connection
{
    private const float latestPingShare = 0.25f;

    // A client sends so little that it repeats every reliable packet twice in advance, before any packet loss is noticed.
    private const int clientCopies = 2;

    private static int _currentConnectionId;

    public readonly int id = _currentConnectionId++;
    internal readonly NetPeer peer;
    internal readonly ConnectionClock clock;

    private readonly PacketRetransmitter _retransmitter;
    private float? _ping;

    /// <summary>The round trip in milliseconds, smoothed. The library's own average counts a lost ping as a very long one.</summary>
    public int ping => (int?)_ping ?? NetworkSimulation.current?.roundTripTime ?? peer.RoundTripTime;

    internal Connection(NetPeer peer)
    {
        this.peer = peer;
        _retransmitter = new(peer, NetworkTransportManager.isServer ? 0 : clientCopies);
        clock = new ConnectionClock(
            NetworkSimulation.current?.milliseconds ?? (static () => ConnectionClock.systemMilliseconds),
            NetworkTransportManager.isServer ? null : Time.Correct
        );
        if (NetworkSimulation.current != null)
            clock.OnPingAnswered(roundTrip: 0, difference: 0);
    }

    /// <summary>The peer does not acknowledge what it is sent.</summary>
    internal bool isDeaf => _retransmitter.hasFailed;

    /// <summary>Of the reliable packets to the peer.</summary>
    public int lostPackets => _retransmitter.lostPackets;
    public int packetLossPercentage => lostPackets * 100 / Math.Max(_retransmitter.sentPackets, 1);

    internal void ResendWhatIsDue() => _retransmitter.Update(ping);

    /// <param name="difference">How many milliseconds the peer's clock is ahead of ours.</param>
    internal void OnPingAnswered(int roundTrip, long difference)
    {
        _ping = _ping + (roundTrip - _ping) * latestPingShare ?? roundTrip;
        clock.OnPingAnswered(roundTrip, difference);
    }

    public void WriteRemoteDelay(BitWriter writer) => writer.Write(clock.stamp);

    /// <summary>Milliseconds since the peer wrote the message.</summary>
    public int ReadRemoteDelay(BitReader reader) => clock.GetAge(reader.ReadInt());
}
