using Game;

namespace Tests.OfTanks;

public class BuffValueTests
{
    [TestCase(TankValueBuffType.Add, 1.5f, 7, 8)]
    [TestCase(TankValueBuffType.Multiply, 1.5f, 7, 10)]
    [TestCase(TankValueBuffType.Multiply, 1.5f, -7, -10)]
    [TestCase(TankValueBuffType.Max, 9, 7, 9)]
    [TestCase(TankValueBuffType.Min, 9, 7, 7)]
    public void BuffedIntegersAreTruncated(TankValueBuffType type, float buff, int value, int result) =>
        Assert.That(new TankValueBuffInt { type = type, buffValue = buff }.ApplyBuff(value), Is.EqualTo(result));
}
