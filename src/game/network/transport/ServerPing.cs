using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Measures how long a game server takes to answer, with a datagram to its own port that needs no connection. The system's ping
/// would need rights that players lack.
/// </summary>
internal sealed class ServerPing : IDisposable
{
    private static readonly byte[] _word = "ping"u8.ToArray();

    /// <summary>Begins with a header that the network library does not know, so a server that answers no pings ignores it.</summary>
    private static readonly byte[] _question = [(byte)'?', .. _word];

    /// <summary>Null when the ping could not be sent.</summary>
    private readonly Socket? _socket;
    private readonly long _start;
    private volatile int _time = -1;

    /// <summary>In milliseconds, at least 1; -1 without an answer.</summary>
    public int time => _time;

    /// <param name="address">Without a numeric address the ping is done at once.</param>
    public ServerPing(string? address, int port)
    {
        if (!IPAddress.TryParse(address, out var numericAddress) || port is <= 0 or > IPEndPoint.MaxPort)
            return;
        try
        {
            _socket = new(numericAddress.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            _socket.Connect(numericAddress, port);
            _start = GetMilliseconds();
            _socket.Send(_question);
        }
        catch (SocketException) // for example without IPv6
        {
            _socket?.Dispose();
            _socket = null;
            return;
        }
        // Its own thread notices the answer at once: the next frame would be too late to measure it.
        if (NetworkSimulation.current == null)
            new Thread(Receive) { IsBackground = true, Name = nameof(ServerPing) }.Start();
    }

    public bool isDone
    {
        get
        {
            if (NetworkSimulation.current != null && time < 0 && _socket is { Available: > 0 })
                Receive();
            return _socket == null || time >= 0;
        }
    }

    private void Receive()
    {
        try
        {
            _socket!.Receive(new byte[_question.Length]);
            _time = (int)Math.Max(1, GetMilliseconds() - _start);
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException) { } // nobody answers, or not in time
    }

    public void Dispose() => _socket?.Dispose();

    /// <summary>The network library puts its own header before the word.</summary>
    public static void Answer(NetManager netManager, IPEndPoint asker) => netManager.SendUnconnectedMessage(_word, asker);

    /// <summary>An answer is none, or two servers would answer each other for ever.</summary>
    public static bool IsQuestion(ReadOnlySpan<byte> datagram) => datagram.SequenceEqual(_question);

    private static long GetMilliseconds() =>
        NetworkSimulation.current?.milliseconds() ?? Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 1000);
}
