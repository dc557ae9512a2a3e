using System.Text;
using Utilities.Networking;

namespace Tests.OfNetwork;

/// <summary>Reads what a server sends bit by bit, worked out by hand from the formats.</summary>
public class WireTests
{
    private const int anything = -1;

    private Stranger _client = null!;
    private BitReader _reader = new(0);

    [Test]
    public void AServerSaysExactlyThis()
    {
        using var match = new NetworkMatch();
        using (_client = new Stranger(match.serverPort))
        {
            Advance(frames: 4);
            _client.Send(Encoding.ASCII.GetBytes("A1 Player"));
            Advance(frames: 4);

            Next(id: 0);
            Expect("let in", (32, 80), (32, 80), (32, BitConverter.SingleToInt32Bits(30)), (32, 100));

            Next(id: 1);
            Expect("five new objects", (32, anything), (12, 5));
            // Kind (one of five), whether it is the receiver's, index + 1, and of the rover which of two templates.
            Expect("the own rover", (3, 0), (1, 1), (12, 6), (1, 0));
            Expect("near", (3, 1), (1, 0), (12, 1));
            Expect("Near", (3, 1), (1, 0), (12, 2));
            Expect("wide", (3, 1), (1, 0), (12, 3));
            Expect("sky", (3, 3), (1, 0), (12, 5));
            ExpectCheck();
            // Four to the left of the centre and four below it, of twenty at most; then the colour.
            Expect("rover's state", (1, 1), (11, 409), (1, 1), (11, 409), (32, 0));
            ExpectCheck();
            for (var i = 0; i < 4; i++)
            {
                Expect("state", (32, 0));
                ExpectCheck();
            }
            ExpectCheck();

            Next(id: 5);
            Expect("a rover drives", (4, 0), (32, anything), (12, 1), (12, 6), (1, 1), (1, 1), (11, 409), (1, 1), (11, 409), (1, 0));
            Assert.That(_reader.length, Is.EqualTo(_reader.byteCount));

            match.server.Run(static () => RoverGame.instance.rovers.Values.First().MoveTo(new(-20, 4)));
            Advance(frames: 2);
            Next(id: 7);
            Expect("the centre moves three cells to the left", (1, 0), (16, 65533), (16, 0));
            ExpectCheck();
            Next(id: 4);
            Expect("wide is out of sight", (32, anything), (12, 1), (12, 3));
            ExpectCheck();

            match.server.Run(static () => NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(RoverGame.instance.rovers.Values.First()));
            Advance(frames: 2);
            Next(id: 4);
            Expect("the rover goes", (32, anything), (12, 1), (12, 6));
            ExpectCheck();
        }

        void Advance(int frames)
        {
            for (; frames > 0; frames--)
            {
                _client.RunFrame();
                match.Advance(frames: 1);
            }
        }
    }

    /// <summary>Takes the next message with this number.</summary>
    private void Next(int id)
    {
        do _reader = new BitReader(_client.received.Dequeue());
        while (_reader.ReadInt(4, readSign: false) != id);
    }

    private void Expect(string what, params (int bits, int value)[] fields)
    {
        foreach (var (bits, value) in fields)
        {
            var read = (int)_reader.ReadUInt(bits);
            if (value != anything) Assert.That(read, Is.EqualTo(value), what);
        }
    }

    /// <summary>A check holds the place at which it stands.</summary>
    private void ExpectCheck() => Expect("check", (32, _reader.bitIndex));
}
