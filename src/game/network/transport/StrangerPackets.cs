using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Which packets a server may pass to the network library. The library remembers a peer for as long as it sends anything, and keeps what it
/// cannot handle before more arrives. So whoever has been disconnected is no longer heard, and whoever has not been admitted may send only what is
/// handled at once. That is enough for a ticket, and for the pings by which a forgotten client learns that its connection has ended.
/// </summary>
internal static class StrangerPackets
{
    // The first byte of a packet: the library's kind of packet, a number that changes with each connection, and whether it is a part of a message.
    private const int message = 1;
    private const int severalMessages = 2;
    private const int severalPackets = 13;
    private const int connectionNumber = 0x60;
    private const int part = 0x80;

    /// <param name="sender">Null if the library does not know it.</param>
    public static bool MayPass(ReadOnlySpan<byte> packet, NetPeer? sender) =>
        sender?.ConnectionState != ConnectionState.ShutdownRequested && (NetworkTransportServer.IsAdmitted(sender) || !NeedsMore(packet));

    /// <summary>Parts need the others, and messages those before them. Either can hide among several packets in one.</summary>
    private static bool NeedsMore(ReadOnlySpan<byte> packet) =>
        (packet[0] & ~connectionNumber) switch
        {
            message or severalMessages => packet is not [_, 0, 0, ..],
            severalPackets or >= part => true,
            _ => false,
        };
}
