using Microsoft.Extensions.Logging;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

namespace Backend;

/// <summary>Brings warnings and errors of the web server into the program's log. Its information would tell of every request.</summary>
internal sealed class HostLog : ILoggerProvider, ILogger
{
    public ILogger CreateLogger(string categoryName) => this;

    public void Dispose() { }

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Warning;

    public void Log<TState>(
        LogLevel logLevel,
        EventId eventId,
        TState state,
        Exception? exception,
        Func<TState, Exception?, string> formatter
    )
    {
        if (!IsEnabled(logLevel))
            return;
        var text = exception == null ? formatter(state, exception) : $"{formatter(state, exception)}\n{exception}";
        if (logLevel == LogLevel.Warning)
            Engine.Log.Warning(text);
        else
            Engine.Log.Error(text);
    }
}
