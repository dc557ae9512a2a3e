using System.Text;

namespace Tests.OfNetwork;

/// <summary>A client without the game, which reads and writes messages bit by bit.</summary>
internal sealed class WireClient : IDisposable
{
    public const int anything = -1;

    private readonly NetworkMatch _match;
    private readonly RawPeer _client;
    private BitReader _reader = new(0);

    public WireClient(NetworkMatch match, string ticket)
    {
        _match = match;
        _client = new RawPeer(match.serverPort);
        Advance(frames: 4);
        _client.Send(Encoding.ASCII.GetBytes(ticket));
        Advance(frames: 4);
    }

    public void Dispose() => _client.Dispose();

    public void Advance(int frames)
    {
        for (; frames > 0; frames--)
        {
            _client.RunFrame();
            _match.Advance(frames: 1);
        }
    }

    /// <summary>Skips to the next message with this id.</summary>
    public void Next(int id)
    {
        do _reader = new BitReader(_client.received.Dequeue());
        while (_reader.ReadInt(4, readSign: false) != id);
    }

    public void Expect(string what, params (int bits, int value)[] fields)
    {
        foreach (var (bits, value) in fields)
        {
            var read = (int)_reader.ReadUInt(bits);
            if (value != anything)
                Assert.That(read, Is.EqualTo(value), what);
        }
    }

    /// <summary>Expects a check value, which is its own bit position.</summary>
    public void ExpectCheck() => Expect("check", (32, _reader.bitIndex));

    /// <summary>Expects the end of the message.</summary>
    public void ExpectEnd() => Assert.That(_reader.length, Is.EqualTo(_reader.byteCount));

    /// <summary>Drops all messages received so far.</summary>
    public void Forget() => _client.received.Clear();

    public void Send(params (int bits, int value)[] fields)
    {
        var writer = new BitWriter(new byte[256]);
        foreach (var (bits, value) in fields)
            writer.Write((uint)value, bits);
        _client.Send(writer.buffer[..writer.byteCount]);
    }
}
