namespace Game;

/// <summary>How a current value, such as health, follows when a buff changes its maximum. No buff uses it.</summary>
public sealed class TankMaxValueBuff
{
    public enum IncreaseValueModifier
    {
        DontModify,
        AddDifference,
        Percentage,
        Fill,
    }

    public enum DecreaseValueModifier
    {
        Clamp,
        Percentage,
    }

    public IncreaseValueModifier increaseValueModifier;
    public DecreaseValueModifier decreaseValueModifier;
    public TankValueBuffInt maxValueBuff = new();

    public int ModifyValueBeforeAdded(int maxValue, int value) => Modify(maxValue, maxValueBuff.ApplyBuff(maxValue), value);

    /// <param name="maxValue">The maximum without the buff.</param>
    public int ModifyValueBeforeRemoved(int maxValue, int value) => Modify(maxValueBuff.ApplyBuff(maxValue), maxValue, value);

    private int Modify(int from, int to, int value) => to > from ? Increase(from, to, value) : Decrease(from, to, value);

    private int Increase(int from, int to, int value) =>
        increaseValueModifier switch
        {
            IncreaseValueModifier.AddDifference => Math.Min(value + to - from, to),
            IncreaseValueModifier.Percentage => GetShare(from, to, value),
            IncreaseValueModifier.Fill => to,
            _ => value,
        };

    private int Decrease(int from, int to, int value) =>
        decreaseValueModifier switch
        {
            DecreaseValueModifier.Clamp => Math.Min(value, to),
            DecreaseValueModifier.Percentage => GetShare(from, to, value),
            _ => value,
        };

    /// <summary>Keeps the percentage. A maximum of 0 counts as full.</summary>
    private static int GetShare(int from, int to, int value) => from == 0 ? to : (int)((long)to * value / from);
}
