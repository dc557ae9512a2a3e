/*
 * Joins a client to the server through two RawPeers: _front takes the client, _back connects to
 * the server, and RunFrame passes on what has arrived in either direction, some of it damaged. The
 * owner must call RunFrame for each frame, or nothing moves.
 */
namespace Tests.OfNetwork;

/// <summary>Stands between a client and its server, and flips bits in some of the messages that it forwards.</summary>
internal sealed class MutatingProxy(int serverPort, string key, ulong seed) : IDisposable
{
    private const int maxFlips = 4;

    /// <summary>The shares of messages that are damaged, from 0 to 1.</summary>
    public float damageToServer;
    public float damageToClient;

    public int port => _front.port;
    public bool isConnected => _front.isConnected && _back.isConnected;
    public int damagedMessages { get; private set; }

    private readonly RawPeer _front = new();
    private readonly RawPeer _back = new(serverPort, key: key);
    private readonly RandomGenerator _random = new(seed);

    public void RunFrame()
    {
        _front.RunFrame();
        _back.RunFrame();
        // Until both sides are connected, messages wait in their queues.
        if (!_front.isConnected || !_back.isConnected)
            return;
        Forward(_front, _back, damageToServer);
        Forward(_back, _front, damageToClient);
    }

    private void Forward(RawPeer from, RawPeer to, float damage)
    {
        while (from.received.TryDequeue(out var message))
        {
            if (_random.Value() < damage)
                Damage(ref message);
            to.Send(message);
        }
    }

    private void Damage(ref byte[] message)
    {
        damagedMessages++;
        // Cuts off anything from nothing to all but one byte, so there is still a byte to flip.
        if (_random.Value() < 0.1f)
            message = message[..^_random.Range(0, message.Length)];
        // One to four flips; two may hit the same bit and undo each other.
        for (int flips = _random.Range(1, maxFlips + 1); flips > 0; flips--)
            message[_random.Range(0, message.Length)] ^= (byte)(1 << _random.Range(0, 8));
    }

    public void Dispose()
    {
        _front.Dispose();
        _back.Dispose();
    }
}
