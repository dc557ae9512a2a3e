using Game;

namespace UIDesigner;

/// <summary>Shows a window while a value is true, and hides it with its animation.</summary>
public sealed class ShowWhile : Component
{
    public TweenVisibleBase window = null!;

    [Authored]
    private BoolProviderReference _value = new();

    private bool _shown;

    protected override void OnStart() => _value.AddValueChangedListener(OnValueChanged, true);

    protected override void OnRemove() => _value.RemoveValueChangedListener(OnValueChanged);

    private void OnValueChanged()
    {
        if (_shown == _value.value)
            return;
        _shown = _value.value;
        if (_shown)
            window.Show();
        else
            window.Hide();
    }
}
