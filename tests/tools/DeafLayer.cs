using System.Net;
using LiteNetLib.Layers;

namespace Tests;

/// <summary>Loses all messages that arrive, so that none is ever acknowledged, and keeps the connection alive.</summary>
internal sealed class DeafLayer() : PacketLayerBase(0)
{
    // The library's kinds of packets that carry messages.
    private static readonly int[] _messages = [0, 1, 2, 13];
    private const int kindMask = 0x1f;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (_messages.Contains(data[0] & kindMask))
            length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) { }
}
