namespace Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>Information tells of a healthy match, a warning of something ignored, an error of our own fault.</summary>
public static class Log
{
    /// <summary>Text, stack trace (of errors only) and level. Comes on the thread that logs.</summary>
    public static event Action<string, string, LogLevel>? onMessage;

    public static void Info(string text) => Tell(text, "", LogLevel.Info);

    public static void Warning(string text) => Tell(text, "", LogLevel.Warning);

    public static void Error(string text) => Tell(text, Environment.StackTrace, LogLevel.Error);

    private static void Tell(string text, string stackTrace, LogLevel level)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(onMessage))
            try
            {
                listener(text, stackTrace, level);
            }
            catch (Exception exception)
            {
                Console.Error.WriteLine($"A listener of the log failed at '{text}': {exception}");
            }
    }
}
