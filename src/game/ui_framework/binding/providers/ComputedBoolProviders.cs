/*
 * Derives bools from other values and tells listeners only when the result flips. Subclasses
 * supply Compute and arrange for Refresh to run: on changes of two references, on changes of one
 * variable, or on every update where the clock is an input. Refresh compares the new result with
 * announced, which starts as false, so a first result of false is silent. Reading value normally
 * computes afresh and does not depend on Refresh having run.
 */
namespace UIDesigner;

/// <summary>A read-only bool that is computed from other values. It notifies only when the result changes.</summary>
public abstract class ComputedBoolProvider : BoolProvider
{
    /// <summary>The result at the last notification.</summary>
    private protected bool announced { get; private set; }

    public override bool value => Compute();

    /// <summary>
    /// Writes are ignored, since the result follows from the inputs alone.
    /// </summary>
    public override void SetValue(bool value) { }

    protected abstract bool Compute();

    /// <summary>
    /// For example, when 3 &lt; 5 becomes 4 &lt; 5 the answer stays true and nobody is notified.
    /// The new answer is stored before OnValueChanged, so a listener that reads announced, or
    /// causes another Refresh, already meets it.
    /// </summary>
    protected void Refresh()
    {
        bool answer = Compute();
        if (answer == announced)
            return;
        announced = answer;
        OnValueChanged();
    }
}

/// <summary>
/// A bool that is computed from two values. While the second reference is empty, it is first computed when the first
/// value changes.
/// </summary>
public abstract class ComparisonBoolProvider : ComputedBoolProvider
{
    /// <summary>
    /// Must give the same two references in OnCreate and OnRemove, or Refresh would stay subscribed
    /// to a provider that is no longer compared.
    /// </summary>
    private protected abstract (IValueProviderReference first, IValueProviderReference second) compared { get; }

    protected override void OnCreate()
    {
        // Only the second subscription executes Refresh, so the first computation happens once,
        // with both listeners in place. The base OnCreate is not called; it would only subscribe
        // to followed, which is null here.
        compared.first.AddValueChangedListener(Refresh, execute: false);
        compared.second.AddValueChangedListener(Refresh, execute: true);
    }

    protected override void OnRemove()
    {
        compared.first.RemoveValueChangedListener(Refresh);
        compared.second.RemoveValueChangedListener(Refresh);
    }
}

/// <summary>True when two bools differ.</summary>
public sealed class BoolComparisonBoolProvider : ComparisonBoolProvider
{
    [Authored]
    private BoolProviderReference _boolReference0 = new();

    [Authored]
    private BoolProviderReference _boolReference1 = new();

    /// <summary>
    /// Unlike its siblings, returns the last announced result, so it reads false until the first
    /// Refresh and changes only together with a notification.
    /// </summary>
    public override bool value => announced;

    private protected override (IValueProviderReference first, IValueProviderReference second) compared =>
        (_boolReference0, _boolReference1);

    protected override bool Compute() => _boolReference0.value != _boolReference1.value;
}

/// <summary>
/// And comes first and so has the value 0, which a field of this type holds when it is not set.
/// </summary>
public enum BoolCombinationType
{
    And,
    Or,
}

/// <summary>Combines two bools with And or Or. Each may be inverted first.</summary>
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

    /// <summary>
    /// Comparing with the inverse flag flips the input when the flag is true: true != true gives
    /// false, and false != true gives true. With And, inputs true and false and only the second
    /// inverted, the result is true.
    /// </summary>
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

/// <summary>Compares two ints.</summary>
public sealed class IntComparisonBoolProvider : ComparisonBoolProvider
{
    [Authored]
    private IntProviderReference _intReference0 = new();

    [Authored]
    private IntProviderReference _intReference1 = new();

    [Authored]
    private IntComparisonType _comparisonType;

    private protected override (IValueProviderReference first, IValueProviderReference second) compared => (_intReference0, _intReference1);

    /// <summary>
    /// A value outside the enum yields false instead of throwing.
    /// </summary>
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

/// <summary>True when a string variable is neither null nor empty.</summary>
public sealed class StringSetBoolProvider : ComputedBoolProvider
{
    [Authored]
    private StringVariableReference _stringReference = new();

    protected override bool Compute() => !string.IsNullOrEmpty(_stringReference.value);

    protected override void OnCreate() => _stringReference.AddValueChangeListener(Refresh, execute: true);

    protected override void OnRemove() => _stringReference.RemoveValueChangeListener(Refresh);
}

/// <summary>True until a point in time has passed.</summary>
public sealed class CurrentTimeComparisonBoolProvider : ComputedBoolProvider
{
    [Authored]
    private DateTimeVariableReference _dateTimeReference = new();

    /// <summary>
    /// Strict, so the result is already false at the exact moment itself.
    /// </summary>
    protected override bool Compute() => UtcClock.now < _dateTimeReference.value;

    /// <summary>
    /// Passing time sends no notification, so the clock is polled. A change of the date itself is
    /// also noticed here, on the next update.
    /// </summary>
    protected override void OnUpdate() => Refresh();
}
