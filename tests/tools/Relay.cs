using System.Net;
using System.Net.Sockets;

namespace Tests;

/// <summary>
/// Simulates latency, jitter and packet loss between clients and a server, in simulated time and repeatably from a seed. Clients
/// connect to its port instead of the server's.
/// </summary>
public sealed class Relay : IDisposable
{
    /// <summary>Latency in seconds, one way.</summary>
    public double delay;

    /// <summary>Random extra latency of each datagram, up to this many seconds. It does not change their order.</summary>
    public double jitter;

    /// <summary>Packet loss: the share of datagrams that are dropped, from 0 to 1.</summary>
    public float loss;

    /// <summary>The share of datagrams that arrive twice.</summary>
    public float duplicates;

    /// <summary>The share of datagrams that arrive after later ones.</summary>
    public float reorders;

    private const double overtakenFor = 0.05;
    private const double forgottenAfter = 60; // seconds; by then both sides have given up a silent connection
    private static readonly List<Relay> _open = [];

    private readonly Socket _front = OpenSocket();
    private readonly EndPoint _server;
    private readonly List<Line> _lines = []; // in the order in which the clients arrived
    private readonly PriorityQueue<Datagram, (double due, long number)> _held = new();
    private readonly RandomGenerator _random;
    private readonly byte[] _buffer = new byte[ushort.MaxValue];
    private double _now;
    private long _count;

    public Relay(int serverPort, ulong seed = 1)
    {
        _server = new IPEndPoint(IPAddress.Loopback, serverPort);
        _random = new RandomGenerator(seed);
        _open.Add(this);
    }

    public int port => ((IPEndPoint)_front.LocalEndPoint!).Port;

    public void Dispose()
    {
        _open.Remove(this);
        _front.Dispose();
        foreach (var line in _lines)
            line.toServer.Dispose();
    }

    /// <summary>Forwards the datagrams that are due. Call it once a frame, after all peers.</summary>
    internal static void StepAll(double seconds)
    {
        foreach (var relay in _open)
            relay.Step(seconds);
    }

    private void Step(double seconds)
    {
        _now += seconds;
        while (_front.Available > 0)
        {
            EndPoint client = new IPEndPoint(IPAddress.Any, 0);
            var length = _front.ReceiveFrom(_buffer, ref client);
            var line = LineOf(client);
            line.lastHeard = _now;
            Hold(new Datagram(line.toServer, _server, _buffer[..length]), ref line.lastToServer);
        }
        foreach (var line in _lines)
            while (line.toServer.Available > 0)
            {
                var length = line.toServer.Receive(_buffer);
                Hold(new Datagram(_front, line.client, _buffer[..length]), ref line.lastToClient);
            }
        if (_lines.Find(line => line.lastHeard + forgottenAfter < _now) is { } left)
        {
            left.toServer.Dispose();
            _lines.Remove(left);
        }
        while (_held.TryPeek(out var datagram, out var order) && order.due <= _now)
        {
            _held.Dequeue();
            datagram.by.SendTo(datagram.data, datagram.to);
        }
    }

    private void Hold(Datagram datagram, ref double last)
    {
        if (_random.Value() < loss)
            return;
        var due = _now + delay + jitter * _random.Value();
        if (_random.Value() < reorders)
            due += overtakenFor;
        else
            last = due = Math.Max(due, last);
        _held.Enqueue(datagram, (due, _count++));
        if (_random.Value() < duplicates)
            _held.Enqueue(datagram, (due, _count++));
    }

    private Line LineOf(EndPoint client)
    {
        var line = _lines.Find(known => known.client.Equals(client));
        if (line == null)
            _lines.Add(line = new Line(client));
        return line;
    }

    private static Socket OpenSocket()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private readonly record struct Datagram(Socket by, EndPoint to, byte[] data);

    /// <summary>The connection of one client, with its own port towards the server.</summary>
    private sealed class Line(EndPoint client)
    {
        public readonly EndPoint client = client;
        public readonly Socket toServer = OpenSocket();
        public double lastHeard;
        public double lastToServer;
        public double lastToClient;
    }
}
