using System.CommandLine;
using Engine;

namespace App;

/// <summary>One program for everything. The first word is the command; without one it plays.</summary>
public static class Program
{
    /// <summary>The exit code for an unknown command, option or value.</summary>
    public const int badArguments = 2;

    public static int Main(string[] arguments)
    {
        ErrorBox.Prepare();
        Log.onMessage += ConsoleLog.Write;
        return Run(arguments);
    }

    internal static int Run(string[] arguments)
    {
        var root = CreateRootCommand();
        var parsed = root.Parse(arguments);
        bool hasCommand = arguments is [var first, ..] && !first.StartsWith('-');
        if (parsed.Errors.Count > 0 && parsed.CommandResult.Command == root && !hasCommand)
            parsed = root.Parse([Play.name, .. arguments]);
        if (parsed.Errors.Count > 0)
        {
            string help = parsed.CommandResult.Command == root ? "skirmora --help" : $"skirmora {parsed.CommandResult.Command.Name} --help";
            return Fail($"{parsed.Errors[^1].Message} See '{help}'.");
        }
        ConsoleLog.verbose = parsed.GetValue(ConsoleLog.verboseOption);
        // The runtime reports an exception itself, with its stack.
        return parsed.Invoke(new() { EnableDefaultExceptionHandler = false });
    }

    /// <summary>Ends a command whose arguments turn out to be wrong once the content is known.</summary>
    internal static int Fail(string sentence)
    {
        Console.Error.WriteLine(sentence);
        return badArguments;
    }

    internal static RootCommand CreateRootCommand() =>
        new("An online battle of small tanks. Without a command it plays: see 'skirmora play --help'.")
        {
            Play.CreateCommand(),
            Server.CreateCommand(),
            BackendCommand.CreateCommand(),
            Gallery.CreateCommand(),
            Picture.CreateCommand(),
            Fight.CreateCommand(),
            Bake.CreateCommand(),
            Media.CreateCommand(),
            Profile.option,
            ConsoleLog.verboseOption,
        };
}
