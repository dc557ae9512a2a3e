using Engine;

namespace App;

/// <summary>Writes all that is logged to a file, with the time, and with the stack trace of each error.</summary>
internal static class LogFile
{
    private static readonly Lock _lock = new();
    private static StreamWriter? _file;

    /// <summary>Begins a new file and keeps the last one as FILE.old. Without a file the program goes on all the same.</summary>
    public static void Open(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (File.Exists(path))
                File.Move(path, path + ".old", overwrite: true); // on Windows not while a program still writes the old one
            // Shared, because another program with the same profile may rename it.
            var stream = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            _file = new(stream) { AutoFlush = true };
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning("There Is No Log File: " + exception.Message);
            return;
        }
        Log.onMessage += Write;
        AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
        {
            Write($"Unhandled Exception: {crash.ExceptionObject}", "", LogLevel.Error);
            ErrorBox.Show($"Skirmora has crashed. Its log tells why:\n{path}");
        };
    }

    private static void Write(string text, string stackTrace, LogLevel level)
    {
        lock (_lock)
            try
            {
                _file?.WriteLine($"{UtcClock.now:HH:mm:ss.fff} {level}: {text}");
                if (stackTrace != "")
                    _file?.WriteLine(stackTrace);
            }
            catch (IOException exception)
            {
                _file = null; // a full disk
                Log.Warning("The Log File Ends Here: " + exception.Message);
            }
    }
}
