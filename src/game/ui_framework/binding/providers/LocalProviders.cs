/*
 * Each provider stores an authored value and notifies from SetValue only when the value differs.
 * The field is written before OnValueChanged, so listeners read the new value, and setting the
 * same value again from a listener ends there.
 */
namespace UIDesigner;

// Providers that hold a value of their own, such as the index of a list row.

public sealed class LocalBoolProvider : BoolProvider
{
    [Authored]
    private bool _boolValue;

    public override bool value => _boolValue;

    public override void SetValue(bool value)
    {
        if (_boolValue == value)
            return;
        _boolValue = value;
        OnValueChanged();
    }
}

public class LocalIntProvider : IntProvider
{
    [Authored]
    private int _intValue;

    public override int value => _intValue;

    public override void SetValue(int value)
    {
        if (_intValue == value)
            return;
        _intValue = value;
        OnValueChanged();
    }
}

public sealed class LocalFloatProvider : FloatProvider
{
    [Authored]
    private float _floatValue;

    public override float value => _floatValue;

    public override void SetValue(float value)
    {
        // An ignored write leaves the old number stored, so tiny steps add up against it until one
        // counts.
        if (Maths.Approximately(_floatValue, value))
            return;
        _floatValue = value;
        OnValueChanged();
    }
}
