using System.Text;
using Game;
using Game.UI;

namespace UIDesigner;

public enum CountdownPrecision
{
    SECONDS,
    MINUTES,
    HOURS,
    DAYS,
}

/// <summary>Shows the time left until a date, updated once a second.</summary>
public sealed class TextCountdownSetter : ValueSetterAttachment<Text, DateTimeVariableReference>, ILocalizedObject
{
    /// <summary>The largest unit that is shown.</summary>
    public CountdownPrecision precision;

    [Authored]
    private LocalizedString _formatString = new();

    private readonly StringBuilder _builder = new(8);
    private int _previousSeconds;

    protected override void OnUpdate()
    {
        var left = variable.value - UtcClock.now;
        if (left.Seconds == _previousSeconds)
            return;
        _previousSeconds = left.Seconds;
        _builder.Clear();
        TimeFormat.Append(_builder, (int)precision, left.Days, left.Hours, left.Minutes, left.Seconds);
        attachedComponent.text = TextFormat.Apply(_formatString, _builder.ToString());
    }

    /// <summary>OnUpdate shows the new date in the next frame.</summary>
    protected override void OnValueChanged() { }
}
