using System.CommandLine;
using Engine;

namespace App;

/// <summary>Shows warnings and errors on the console, one line each, and information only with --verbose.</summary>
internal static class ConsoleLog
{
    public static readonly Option<bool> verboseOption = new("--verbose") { Description = "Print information too", Recursive = true };

    public static bool verbose;

    /// <summary>Leaves out the stack trace of the call: the text of an exception brings its own.</summary>
    public static void Write(string text, string stackTrace, LogLevel level)
    {
        if (level != LogLevel.Info)
            Console.Error.WriteLine($"{level}: {text}");
        else if (verbose)
            Console.WriteLine(text);
    }
}
