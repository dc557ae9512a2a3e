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
    private readonly AddressCookie _cookie = new(connectId);

    public NetManager? netManager;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        var packet = data.AsSpan(0, length);
        if (ServerPing.IsQuestion(packet))
            ServerPing.Answer(netManager!, endPoint); // never larger than the question
        else if (!AddressCookie.IsRequest(packet) || _cookie.Admits(packet, endPoint, netManager!))
            return;
        length = 0; // the library ignores an empty packet
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) { }
}
