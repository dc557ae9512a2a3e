namespace UIDesigner;

/// <summary>
/// Copies another int, but only while the condition is true and the value is within the bounds. Otherwise it keeps the
/// last copy.
/// </summary>
public sealed class ReplicatedLocalIntProvider : LocalIntProvider
{
    [Authored]
    private IntProviderReference _target = new();

    [Authored]
    private IntProviderReference _minValue = new();

    [Authored]
    private IntProviderReference _maxValue = new();

    [Authored]
    private BoolProviderReference _condition = new();

    protected override void OnCreate() => _target.AddValueChangedListener(OnTargetChanged, execute: true);

    protected override void OnRemove() => _target.RemoveValueChangedListener(OnTargetChanged);

    private void OnTargetChanged()
    {
        if (_condition is { defined: true, value: false })
            return;
        if ((_minValue.defined && _target.value < _minValue.value) || (_maxValue.defined && _target.value > _maxValue.value))
            return;
        SetValue(_target.value);
    }
}
