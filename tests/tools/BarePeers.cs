using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;
using LiteNetLib.Utils;

namespace Tests;

/// <summary>Strangers to a server, without the network library. Each has a port of its own, and sends only what it is told to.</summary>
public sealed class BarePeers : IDisposable
{
    private const int answerHeader = 1;

    // The library's kinds of packets, and what marks a part of a message.
    private const byte reliablePacket = 1;
    private const byte ping = 4;
    private const byte part = 0x80;

    /// <summary>A request to connect, up to the key.</summary>
    private static readonly byte[] _request = WriteRequest();

    private readonly EndPoint _server;
    private readonly byte[] _key;
    private readonly Socket[] _sockets;

    /// <param name="addresses">From how many addresses of this computer they come, at most 250. None is 127.0.0.1.</param>
    /// <param name="firstAddress">How many of these addresses are left to others.</param>
    public BarePeers(int serverPort, byte[] key, int count = 1, int addresses = 1, int firstAddress = 0)
    {
        _server = new IPEndPoint(IPAddress.Loopback, serverPort);
        _key = key;
        _sockets = new Socket[count];
        for (int i = 0; i < count; i++)
        {
            _sockets[i] = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            _sockets[i].Bind(new IPEndPoint(new IPAddress([127, 0, 1, (byte)(1 + firstAddress + i % addresses)]), 0));
        }
    }

    public static byte[] WriteKey(string key) => NetDataWriter.FromString(key).CopyData();

    public void Ask()
    {
        foreach (var socket in _sockets)
            socket.SendTo([.. _request, .. _key], _server);
    }

    /// <summary>Asks again with what the server has answered, if it has.</summary>
    public void ShowCookies()
    {
        var answer = new byte[100];
        foreach (var socket in _sockets)
            if (socket.Available > 0 && socket.Receive(answer) is var length)
                socket.SendTo([.. _request, .. answer.AsSpan(answerHeader, length - answerHeader), .. _key], _server);
    }

    public void SendTicket(string ticket) =>
        Send([reliablePacket, 0, 0, (byte)DeliveryMethod.ReliableOrdered, .. Encoding.ASCII.GetBytes(ticket)]);

    public void Ping() => Send([ping, 1, 0]);

    /// <summary>Sends an empty part of a message.</summary>
    /// <param name="packet">The number of the packet, from 0 without gaps.</param>
    /// <param name="parts">How many the message has.</param>
    public void SendPart(int packet, int message, int index, int parts) =>
        Send([
            reliablePacket | part,
            .. BitConverter.GetBytes((ushort)packet),
            (byte)DeliveryMethod.ReliableOrdered,
            .. BitConverter.GetBytes((ushort)message),
            .. BitConverter.GetBytes((ushort)index),
            .. BitConverter.GetBytes((ushort)parts),
        ]);

    public void Send(ReadOnlySpan<byte> packet)
    {
        foreach (var socket in _sockets)
            socket.SendTo(packet, _server);
    }

    /// <summary>How many bytes have come since the last time.</summary>
    public int CountReceivedBytes()
    {
        int bytes = 0;
        var buffer = new byte[2000];
        foreach (var socket in _sockets)
            while (socket.Available > 0)
                bytes += socket.Receive(buffer);
        return bytes;
    }

    public void Dispose()
    {
        foreach (var socket in _sockets)
            socket.Dispose();
    }

    /// <summary>Lets the library write the request, and intercepts it.</summary>
    private static byte[] WriteRequest()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        var client = new NetManager(new EventBasedNetListener());
        client.StartInManualMode(0);
        client.Connect((IPEndPoint)socket.LocalEndPoint!, ReadOnlySpan<byte>.Empty);
        var buffer = new byte[2000];
        var length = socket.Receive(buffer);
        client.Stop();
        return buffer[..length];
    }
}
