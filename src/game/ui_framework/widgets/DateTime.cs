using System.Text;
using UIDesigner;

namespace Game.UI;

public enum DateTimePrecision
{
    SECONDS,
    MINUTES,
    HOURS,
    DAYS,
}

/// <summary>A label for a time left or a time of day, updated once a second.</summary>
public class DateTime : TextAttachment
{
    /// <summary>The largest unit that is shown.</summary>
    public DateTimePrecision precision;

    private readonly StringBuilder _builder = new(8);
    private int _previousSeconds;
    private string? _prefix;

    public void UpdateTime(TimeSpan timeSpan) => Show(timeSpan.Days, timeSpan.Hours, timeSpan.Minutes, timeSpan.Seconds);

    public void UpdateTime(System.DateTime dateTime) => Show(dateTime.Day, dateTime.Hour, dateTime.Minute, dateTime.Second);

    /// <summary>Text before the time, which appears with the next update.</summary>
    public void SetPrefix(string? text) => _prefix = text;

    private void Show(int days, int hours, int minutes, int seconds)
    {
        if (seconds == _previousSeconds)
            return;
        _previousSeconds = seconds;
        if (precision == DateTimePrecision.MINUTES && string.IsNullOrEmpty(_prefix))
        {
            text = TimeFormat.MinutesAndSeconds(minutes, seconds);
            return;
        }
        _builder.Clear().Append(_prefix);
        TimeFormat.Append(_builder, (int)precision, days, hours, minutes, seconds);
        text = _builder.ToString();
    }
}
