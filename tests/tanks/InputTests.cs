using System.Numerics;
using Game;

namespace Tests.OfTanks;

public class InputTests
{
    [TestCase(0, 1, 0)]
    [TestCase(1, 0, 128)]
    [TestCase(0, -1, 256)]
    [TestCase(-1, 0, 383)]
    public void DirectionsAreSentAsClockwiseAnglesFromUp(float x, float y, int code)
    {
        var writer = new BitWriter(8);
        new CompressedInput(new(x, y), Vector2.Zero, Vector2.Zero, firing: false, deltaTime: 0).Write(writer);
        Assert.That(BitPacker.ReadInt(writer.buffer, index: 1, bits: 9, readSign: false), Is.EqualTo(code));
    }

    [TestCase(false, false, 13)]
    [TestCase(true, false, 22)]
    [TestCase(true, true, 31)]
    public void BothSidesApplyTheSameInput(bool moves, bool aims, int bits)
    {
        var sent = new CompressedInput(
            moves ? new(0.3f, -2) : default,
            aims ? new(-0.6f, 0.1f) : default,
            new(5, 5),
            firing: true,
            deltaTime: 0.2f
        );
        var writer = new BitWriter(8);
        sent.Write(writer);
        var received = new CompressedInput(new BitReader(writer.buffer));
        Assert.Multiple(() =>
        {
            Assert.That(writer.bitIndex, Is.EqualTo(bits));
            Assert.That(received, Is.EqualTo(sent));
            Assert.That(received.GetMoveInput(), Is.EqualTo(sent.GetMoveInput()));
            Assert.That(received.GetAimInput(), Is.EqualTo(sent.GetAimInput()));
            Assert.That(received.GetDeltaTimeMS(), Is.EqualTo(127));
            Assert.That(received.GetFloorMovement(), Is.EqualTo(Vector2.Zero));
        });
    }

    [Test]
    public void UnacknowledgedInputsStayInOrder()
    {
        var inputs = new CachedInputStack(3);
        inputs.AcknowledgeFirstInput();
        for (int milliseconds = 1; milliseconds <= 5; milliseconds++)
        {
            if (inputs.full)
                inputs.AcknowledgeFirstInput();
            inputs.Add(new(Vector2.UnitY, default, default, firing: false, milliseconds * 0.001f));
        }
        Assert.That(Enumerable.Range(0, 4).Select(i => inputs[i].GetDeltaTimeMS()), Is.EqualTo(new[] { 3, 4, 5, 0 }));
    }
}
