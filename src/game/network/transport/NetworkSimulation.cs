using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Lets tests run the transport frame by frame: the library does its work only inside the frame, and connections take
/// their time and round trip from here.
/// </summary>
/// <param name="preparePeer">Called for each peer when it connects.</param>
internal sealed record NetworkSimulation(Func<long> milliseconds, int roundTripTime, Action<NetPeer> preparePeer)
{
    /// <summary>Null outside of tests.</summary>
    public static NetworkSimulation? current;
}
