/*
 * Turns the time left, or the full unlock duration before the start, into a price and writes it
 * into the label. Both inputs and every update lead to OnValueChanged, which touches the label
 * only when the price differs.
 */
namespace UIDesigner;

/// <summary>Shows the gems it costs to open a chest now. The price falls as the unlock time approaches.</summary>
public sealed class TextChestOpenGemCostSetter : ValueSetterAttachment<Text, DateTimeVariableReference>
{
    private const int minutesPerGem = 10;
    private const int minutesPerHour = 60;

    /// <summary>Determines the price until unlocking has started.</summary>
    [Authored]
    private IntProviderReference _hoursToUnlock = new();

    /// <summary>
    /// No real price is negative, so the first calculation always writes the label.
    /// </summary>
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

    /// <summary>
    /// The price falls with the clock, without any variable changing.
    /// </summary>
    protected override void OnUpdate() => OnValueChanged();

    protected override void OnValueChanged()
    {
        var unlockTime = variable.value;
        // DateTime.MinValue, also the value without a variable, means not started: 3 hours cost 3
        // * 60 / 10 = 18 gems. Otherwise a started gem counts in full: 25 minutes left give 2.5,
        // so 3.
        int gems =
            unlockTime == DateTime.MinValue
                ? _hoursToUnlock.value * minutesPerHour / minutesPerGem
                : (int)MathF.Ceiling((float)(unlockTime - UtcClock.now).TotalMinutes / minutesPerGem);
        // Once the unlock time has passed, the time left is negative.
        gems = Math.Max(0, gems);
        if (gems == _gems)
            return;
        _gems = gems;
        attachedComponent.text = gems.ToString();
    }
}
