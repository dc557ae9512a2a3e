namespace UIDesigner;

/// <summary>A yes or no that follows from other values. It tells only when the answer changes, and nobody can set it.</summary>
public abstract class ComputedBoolProvider : BoolProvider
{
    /// <summary>The last answer that was told.</summary>
    private protected bool announced { get; private set; }

    public override bool value => Compute();

    public override void SetValue(bool value) { }

    protected abstract bool Compute();

    protected void Refresh()
    {
        bool answer = Compute();
        if (answer == announced)
            return;
        announced = answer;
        OnValueChanged();
    }
}

/// <summary>An answer about two values. Without a second one it is not looked for before the first one changes.</summary>
public abstract class ComparisonBoolProvider : ComputedBoolProvider
{
    private protected abstract (IValueProviderReference first, IValueProviderReference second) compared { get; }

    protected override void OnCreate()
    {
        compared.first.AddValueChangedListener(Refresh, execute: false);
        compared.second.AddValueChangedListener(Refresh, execute: true);
    }

    protected override void OnRemove()
    {
        compared.first.RemoveValueChangedListener(Refresh);
        compared.second.RemoveValueChangedListener(Refresh);
    }
}

/// <summary>Whether two answers differ.</summary>
public sealed class BoolComparisonBoolProvider : ComparisonBoolProvider
{
    [Authored]
    private BoolProviderReference _boolReference0 = new();

    [Authored]
    private BoolProviderReference _boolReference1 = new();

    public override bool value => announced;

    private protected override (IValueProviderReference first, IValueProviderReference second) compared =>
        (_boolReference0, _boolReference1);

    protected override bool Compute() => _boolReference0.value != _boolReference1.value;
}

public enum BoolCombinationType
{
    And,
    Or,
}

/// <summary>Whether two answers are both yes, or one of them at least. Each may be turned round first.</summary>
public sealed class CombinedBoolProvider : ComparisonBoolProvider
{
    [Authored]
    private BoolProviderReference _boolReference0 = new();

    [Authored]
    private BoolProviderReference _boolReference1 = new();

    [Authored]
    private bool _inverseBoolReference0;

    [Authored]
    private bool _inverseBoolReference1;

    [Authored]
    private BoolCombinationType _combinationType;

    private protected override (IValueProviderReference first, IValueProviderReference second) compared =>
        (_boolReference0, _boolReference1);

    protected override bool Compute() =>
        _combinationType == BoolCombinationType.And
            ? _boolReference0.value != _inverseBoolReference0 && _boolReference1.value != _inverseBoolReference1
            : _boolReference0.value != _inverseBoolReference0 || _boolReference1.value != _inverseBoolReference1;
}

public enum IntComparisonType
{
    NotEqual,
    Equal,
    LessThan,
    GreaterThan,
    LessThanOrEqualTo,
    GreaterThanOrEqualTo,
}

/// <summary>How the first of two numbers compares to the second.</summary>
public sealed class IntComparisonBoolProvider : ComparisonBoolProvider
{
    [Authored]
    private IntProviderReference _intReference0 = new();

    [Authored]
    private IntProviderReference _intReference1 = new();

    [Authored]
    private IntComparisonType _comparisonType;

    private protected override (IValueProviderReference first, IValueProviderReference second) compared => (_intReference0, _intReference1);

    protected override bool Compute() =>
        _comparisonType switch
        {
            IntComparisonType.NotEqual => _intReference0.value != _intReference1.value,
            IntComparisonType.Equal => _intReference0.value == _intReference1.value,
            IntComparisonType.LessThan => _intReference0.value < _intReference1.value,
            IntComparisonType.GreaterThan => _intReference0.value > _intReference1.value,
            IntComparisonType.LessThanOrEqualTo => _intReference0.value <= _intReference1.value,
            IntComparisonType.GreaterThanOrEqualTo => _intReference0.value >= _intReference1.value,
            _ => false,
        };
}

/// <summary>Whether there is a text that is not empty.</summary>
public sealed class StringSetBoolProvider : ComputedBoolProvider
{
    [Authored]
    private StringVariableReference _stringReference = new();

    protected override bool Compute() => !string.IsNullOrEmpty(_stringReference.value);

    protected override void OnCreate() => _stringReference.AddValueChangeListener(Refresh, execute: true);

    protected override void OnRemove() => _stringReference.RemoveValueChangeListener(Refresh);
}

/// <summary>Whether a moment is yet to come.</summary>
public sealed class CurrentTimeComparisonBoolProvider : ComputedBoolProvider
{
    [Authored]
    private DateTimeVariableReference _dateTimeReference = new();

    protected override bool Compute() => UtcClock.now < _dateTimeReference.value;

    protected override void OnUpdate() => Refresh();
}
