namespace Game;

public enum SelectableAnimationCurveType
{
    Constant,
    Linear,
    Curve,
}

/// <summary>A constant, or a curve over some variable. Written in sheets as a number, 0.3, or as keys, [(0, 0.3) (5, 0.1)].</summary>
public class SelectableAnimationCurve : IAuthoredValue
{
    private const int partsWithoutSlope = 2;

    public AnimationCurve curve = new();
    public SelectableAnimationCurveType type => _type;

    /// <summary>Position of the last key, after which the value is constant; -1 for a constant.</summary>
    internal float lastChange => type != SelectableAnimationCurveType.Constant && curve.keys.Length > 0 ? curve.keys[^1].time : -1;

    [Authored]
    private SelectableAnimationCurveType _type;

    public virtual bool Read(SheetValue value, SheetScope scope)
    {
        if (!scope.Read<AnimationCurve>(value, out var read))
            return false;
        curve = read ?? new();
        _type =
            value.kind == ValueKind.Number ? SelectableAnimationCurveType.Constant
            : Array.Exists(value.items, static key => key.items.Length > partsWithoutSlope) ? SelectableAnimationCurveType.Curve
            : SelectableAnimationCurveType.Linear;
        return true;
    }

    public virtual void Write(SheetWriter writer)
    {
        if (_type == SelectableAnimationCurveType.Constant)
            writer.AppendValue(curve.Evaluate(0), typeof(float));
        else
            writer.AppendValue(curve, typeof(AnimationCurve));
    }
}

/// <summary>Also selects the variable. Sheets name it unless it is the default: HoldTime([(0, 10) (1.5, 30)]).</summary>
public abstract class SelectableAnimationCurve<T> : SelectableAnimationCurve
    where T : struct, Enum
{
    public T curveType;

    public override bool Read(SheetValue value, SheetScope scope)
    {
        if (value.kind != ValueKind.Call)
            return base.Read(value, scope);
        if (value.items.Length == 1 && Enum.TryParse(value.text, out curveType))
            return base.Read(value.items[0], scope);
        scope.Error(value, $"{string.Join(", ", Enum.GetNames<T>())} and a curve in ( ) expected, not {value}");
        return false;
    }

    public override void Write(SheetWriter writer)
    {
        bool isUsual = EqualityComparer<T>.Default.Equals(curveType, default);
        if (!isUsual)
            writer.Append(curveType + "(");
        base.Write(writer);
        if (!isUsual)
            writer.Append(")");
    }
}

public enum TankSpawnedItemCurveType
{
    Time,
    Shots,
    HoldTime,
}

/// <summary>Depends on the age of a projectile or mine, on its shot number in the magazine, or on how long it was charged.</summary>
public sealed class TankSpawnedItemCurve : SelectableAnimationCurve<TankSpawnedItemCurveType>
{
    public float Evaluate(float time, float holdTime, int shotNumber) =>
        curve.Evaluate(
            curveType switch
            {
                TankSpawnedItemCurveType.Shots => shotNumber,
                TankSpawnedItemCurveType.HoldTime => holdTime,
                _ => time,
            }
        );
}

public enum TankTurretFireCurveType
{
    Shots,
    HoldTime,
}

/// <summary>Depends on the shot number in the magazine, or on how long the shot was charged.</summary>
public sealed class TankTurretFireCurve : SelectableAnimationCurve<TankTurretFireCurveType>
{
    public float Evaluate(int shotNumber) => curve.Evaluate(shotNumber);

    public float Evaluate(float holdTime) => curve.Evaluate(holdTime);

    public float Evaluate(float holdTime, int shotNumber) =>
        curveType == TankTurretFireCurveType.HoldTime ? Evaluate(holdTime) : Evaluate(shotNumber);
}
