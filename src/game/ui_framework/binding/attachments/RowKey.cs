using Game.UI;

namespace UIDesigner;

/// <summary>Gives the button of a list's row the key with the number of the row, from 1 to 9.</summary>
public sealed class RowKey : Component
{
    /// <summary>Shows the name of the key.</summary>
    public Text? label;

    [Authored]
    private IntProviderReference _row = new();

    protected override void OnCreate() => _row.AddValueChangedListener(OnRowChanged, true);

    protected override void OnRemove() => _row.RemoveValueChangedListener(OnRowChanged);

    private void OnRowChanged()
    {
        var key = _row.value is >= 0 and < 9 ? Key.Digit1 + _row.value : Key.None;
        if (GetComponent<Button>() is { } button)
            button.key = key;
        if (label != null)
            label.text = KeyNames.GetName(key);
    }
}
