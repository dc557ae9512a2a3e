/*
 * Keeps the text of the newest 20 Info messages and shows them as a column of lines. A message
 * arrives on the thread that logs, is posted to the main thread, and there enters the list and
 * rewrites the lines. Each frame then places the lines again in screen pixels, so they follow a
 * change of the screen size.
 */
namespace Game;

/// <summary>Shows the newest information of the log on the screen, the latest first.</summary>
public sealed class DebugLogGUI : Component
{
    /// <summary>Copied for each line.</summary>
    public Text lineTemplate = null!;

    private const int maxLogs = 20;
    private const float margin = 5;
    private const float lineWidth = 500;
    private const float lineHeight = 60;
    private const float fontSize = 42;

    private readonly List<string> _logs = new(maxLogs);
    private readonly List<Text> _lines = new(maxLogs);

    protected override void OnCreate() => Log.onMessage += OnLogMessageReceived;

    protected override void OnRemove() => Log.onMessage -= OnLogMessageReceived;

    /// <summary>Comes on the thread that logs.</summary>
    private void OnLogMessageReceived(string condition, string stackTrace, LogLevel type)
    {
        if (type == LogLevel.Info)
            MainThread.Post(() => Add(condition));
    }

    private void Add(string text)
    {
        // A call posted before the component was removed can still run afterwards, because
        // unsubscribing does not take it out of the queue.
        if (this == null)
            return;
        // New messages enter at index 0, so the last entry is the oldest one.
        if (_logs.Count >= maxLogs)
            _logs.RemoveAt(_logs.Count - 1);
        _logs.Insert(0, text);
        // At most one line is missing here, since each call adds one message; lines are reused
        // once there are 20.
        if (_lines.Count < _logs.Count)
            _lines.Add(SceneObject.Copy(lineTemplate, transform));
        for (int i = 0; i < _logs.Count; i++)
            _lines[i].text = _logs[i];
    }

    protected override void OnUpdate()
    {
        for (int i = 0; i < _lines.Count; i++)
        {
            ScreenPixels.Place((RectTransform)_lines[i].transform, margin, margin + lineHeight * i, lineWidth, lineHeight);
            _lines[i].fontSize = ScreenPixels.ToCanvas(fontSize);
        }
    }
}
