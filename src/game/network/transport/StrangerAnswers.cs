using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Utilities.Networking;

/// <summary>
/// What a server answers to those who are not connected. It does so as soon as their packet arrives, on the library's own thread: a flood of
/// them takes no time from the frames, and the time that a <see cref="ServerPing"/> measures does not depend on them.
/// </summary>
internal sealed class StrangerAnswers(string connectId) : PacketLayerBase(0)
{
    /// <summary>
    /// The library's last word to somebody whom it does not know, which it would also say to this. So one datagram with a forged address
    /// would make two servers answer each other for ever.
    /// </summary>
    private static readonly byte[] _unknownPeer = [15, 1];

    private readonly AddressCookie _cookie = new(connectId);

    public NetManager? netManager;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (!MayPass(data.AsSpan(0, length), endPoint))
            length = 0; // the library ignores an empty packet
    }

    private bool MayPass(ReadOnlySpan<byte> packet, IPEndPoint sender)
    {
        if (sender.Port == 0) // forged: the library would throw and catch an exception for each answer
            return false;
        if (ServerPing.IsQuestion(packet))
        {
            ServerPing.Answer(netManager!, sender); // never larger than the question
            return false;
        }
        if (AddressCookie.IsRequest(packet))
            return _cookie.Admits(packet, sender, netManager!);
        var peer = sender as NetPeer;
        return StrangerPackets.MayPass(packet, peer) && (peer != null || !packet.SequenceEqual(_unknownPeer));
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) { }
}
