/*
 * Changes one stat by a typed operation: the subclasses for float and int both pass their value
 * through ApplyBuffToFloat.
 */
namespace Game;

public enum TankValueBuffType
{
    Add,
    Multiply,
    Max,
    Min,
}

/// <summary>How a buff changes one stat. By default it adds 0.</summary>
public abstract class TankValueBuff<T>
    where T : struct
{
    public TankValueBuffType type;
    public float buffValue;

    public abstract T ApplyBuff(T value);

    /// <summary>
    /// Max sets a lower bound and Min an upper one: with buffValue 5, Max turns 3 into 5 and Min
    /// leaves 3.
    /// </summary>
    protected float ApplyBuffToFloat(float value) =>
        type switch
        {
            TankValueBuffType.Add => value + buffValue,
            TankValueBuffType.Multiply => value * buffValue,
            TankValueBuffType.Max => Math.Max(value, buffValue),
            TankValueBuffType.Min => Math.Min(value, buffValue),
            _ => value,
        };
}

public sealed class TankValueBuffFloat : TankValueBuff<float>
{
    public override float ApplyBuff(float value) => ApplyBuffToFloat(value);
}

/// <summary>Rounds towards 0.</summary>
public sealed class TankValueBuffInt : TankValueBuff<int>
{
    /// <summary>
    /// The fraction is lost on each call: 5 multiplied by 1.5 gives 7.
    /// </summary>
    public override int ApplyBuff(int value) => (int)ApplyBuffToFloat(value);
}
