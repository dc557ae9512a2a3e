using Game.Drops;

namespace UIDesigner;

/// <summary>Shows the gems it costs to open a chest now. The price falls as the unlock time approaches.</summary>
public sealed class TextChestOpenGemCostSetter : ValueSetterAttachment<Text, DateTimeVariableReference>
{
    /// <summary>Determines the price until unlocking has started.</summary>
    [Authored]
    private IntProviderReference _hoursToUnlock = new();

    private int _gems = -1;

    private protected override void AddInputListener(Action listener)
    {
        base.AddInputListener(listener);
        _hoursToUnlock.AddValueChangedListener(listener, true);
    }

    private protected override void RemoveInputListener(Action listener)
    {
        _hoursToUnlock.RemoveValueChangedListener(listener);
        base.RemoveInputListener(listener);
    }

    protected override void OnUpdate() => OnValueChanged();

    protected override void OnValueChanged()
    {
        TimeSpan? timeLeft = variable.value == DateTime.MinValue ? null : variable.value - UtcClock.now;
        int gems = ChestInventoryChest.GetGemPrice(_hoursToUnlock.value, timeLeft);
        if (gems == _gems)
            return;
        _gems = gems;
        attachedComponent.text = gems.ToString();
    }
}
