using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Lets tests run the transport frame by frame: the library works only inside the frame and on the frame's clock, and
/// connections take their time and round trip from here.
/// </summary>
/// <param name="preparePeer">Sees each peer when it connects.</param>
internal sealed record NetworkSimulation(Func<long> milliseconds, int roundTripTime, Action<NetPeer> preparePeer)
{
    /// <summary>None in a real game.</summary>
    public static NetworkSimulation? current;
}
