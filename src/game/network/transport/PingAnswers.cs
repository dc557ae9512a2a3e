using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Utilities.Networking;

/// <summary>
/// Answers each <see cref="ServerPing"/> as soon as it arrives, on the library's own thread. If it waited for the next frame, the time that a
/// player measures would depend on chance.
/// </summary>
internal sealed class PingAnswers() : PacketLayerBase(0)
{
    public NetManager? netManager;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (!ServerPing.IsQuestion(data.AsSpan(0, length)))
            return;
        ServerPing.Answer(netManager!, endPoint); // never larger than the question
        length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) { }
}
