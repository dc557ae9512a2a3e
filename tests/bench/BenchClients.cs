/*
 * Loads a server with clients that are created and connected in the constructor and from then on
 * driven by one background thread. The network library runs no threads for them, so nothing is
 * sent or received unless Run polls and updates each client. Stop ends that thread before it stops
 * the clients.
 */
using System.Net;
using System.Text;
using LiteNetLib;
using Utilities.Networking;

namespace Bench;

/// <summary>Many clients on one thread. Each sends a ticket, then a small message in every frame.</summary>
internal sealed class BenchClients
{
    private const int frameMS = 16;

    /// <summary>
    /// Stays at zero unless EnableStatistics is set on the clients.
    /// </summary>
    public long receivedBytes => _clients.Sum(static client => client.Statistics.BytesReceived);

    /// <summary>Bytes that the clients allocated, to subtract them from the server's.</summary>
    public long garbage { get; private set; }

    private readonly NetManager[] _clients;
    private readonly ManualResetEvent _over = new(false);
    private readonly Thread _thread;
    private readonly byte[] _input = [1, .. new byte[15]]; // a request for object 0, which is none

    public BenchClients(int count, int port, string connectId = "")
    {
        _clients = new NetManager[count];
        for (var i = 0; i < count; i++)
        {
            var events = new EventBasedNetListener();
            var client = new NetManager(events)
            {
                IPv6Enabled = false,
                AutoRecycle = true,
                EnableStatistics = true,
                UnconnectedMessagesEnabled = true,
            };
            events.PeerConnectedEvent += static server => server.Send(Encoding.ASCII.GetBytes("ticket"), DeliveryMethod.ReliableOrdered);
            events.NetworkReceiveUnconnectedEvent += (_, cookie, _) =>
                AddressCookie.Show(cookie.GetRemainingBytesSpan(), client, client.FirstPeer, connectId);
            // Manual mode leaves polling and timing to Run; port 0 lets the system choose a local
            // port for each client.
            client.StartInManualMode(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
            client.Connect("127.0.0.1", port, connectId);
            _clients[i] = client;
        }
        _thread = new Thread(Run) { IsBackground = true };
        _thread.Start();
    }

    public void Stop()
    {
        _over.Set();
        // The loop may still be using the clients until the thread has ended.
        _thread.Join();
        foreach (var client in _clients)
            client.Stop();
    }

    private void Run()
    {
        // The wait is both the pause between frames and the signal to stop: it returns false after
        // 16 ms and true once Stop has set the event.
        while (!_over.WaitOne(frameMS))
        {
            foreach (var client in _clients)
            {
                client.PollEvents();
                client.FirstPeer?.Send(_input, DeliveryMethod.ReliableOrdered);
                client.ManualUpdate(frameMS);
            }
            // The counter belongs to the calling thread, so it has to be read here. It is a
            // running total, not the amount of one frame.
            garbage = GC.GetAllocatedBytesForCurrentThread();
        }
    }
}
