using LiteNetLib;

namespace Utilities.Networking;

/// <summary>One peer, with a number that is never given again, and what its messages tell about their age.</summary>
public class Connection
{
    private static int _currentConnectionId;

    public readonly int id = _currentConnectionId++;
    internal readonly NetPeer peer;
    internal readonly ConnectionClock clock;

    /// <summary>The round trip in milliseconds.</summary>
    public int ping => NetworkSimulation.current?.roundTripTime ?? peer.RoundTripTime;

    internal Connection(NetPeer peer)
    {
        this.peer = peer;
        clock = new ConnectionClock(NetworkSimulation.current?.milliseconds ?? ConnectionClock.GetSystemMilliseconds);
        if (NetworkSimulation.current != null) clock.OnPingAnswered(roundTrip: 0, difference: 0);
    }

    public void WriteRemoteDelay(BitWriter writer) => writer.Write(clock.stamp);

    /// <summary>Milliseconds since the peer wrote the message.</summary>
    public int ReadRemoteDelay(BitReader reader) => clock.GetAge(reader.ReadInt());
}
