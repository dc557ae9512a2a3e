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

    /// <summary>The health of a tank with 40 of 100, while a buff doubles the maximum, and after it.</summary>
    [TestCase(TankMaxValueBuff.IncreaseValueModifier.DontModify, TankMaxValueBuff.DecreaseValueModifier.Clamp, 40, 40)]
    [TestCase(TankMaxValueBuff.IncreaseValueModifier.AddDifference, TankMaxValueBuff.DecreaseValueModifier.Clamp, 140, 100)]
    [TestCase(TankMaxValueBuff.IncreaseValueModifier.Percentage, TankMaxValueBuff.DecreaseValueModifier.Percentage, 80, 40)]
    [TestCase(TankMaxValueBuff.IncreaseValueModifier.Fill, TankMaxValueBuff.DecreaseValueModifier.Percentage, 200, 100)]
    public void ABuffedMaximumAdjustsTheCurrentValue(
        TankMaxValueBuff.IncreaseValueModifier increase,
        TankMaxValueBuff.DecreaseValueModifier decrease,
        int during,
        int after
    )
    {
        var buff = new TankMaxValueBuff
        {
            increaseValueModifier = increase,
            decreaseValueModifier = decrease,
            maxValueBuff = new() { buffValue = 100 },
        };
        int buffed = buff.ModifyValueBeforeAdded(100, 40);
        Assert.That((buffed, buff.ModifyValueBeforeRemoved(100, buffed)), Is.EqualTo((during, after)));
    }
}
