namespace Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>Information tells of a healthy match, a warning of something ignored, an error of our own fault.</summary>
public static class Log
{
    /// <summary>Text, stack trace (of errors only) and level.</summary>
    public static event Action<string, string, LogLevel>? onMessage;

    public static void Info(string text) => onMessage?.Invoke(text, "", LogLevel.Info);
    public static void Warning(string text) => onMessage?.Invoke(text, "", LogLevel.Warning);
    public static void Error(string text) => onMessage?.Invoke(text, Environment.StackTrace, LogLevel.Error);
}
