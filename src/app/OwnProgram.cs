using System.Diagnostics;

namespace App;

/// <summary>Starts this program once more, with another command.</summary>
internal static class OwnProgram
{
    /// <summary>
    /// Input and error output go through pipes: the new program can end when its input does, and say in one sentence why it could not
    /// start. Nothing of it reaches the console.
    /// </summary>
    public static Process Start(params ReadOnlySpan<string> arguments)
    {
        var program = Environment.ProcessPath!;
        var start = new ProcessStartInfo(program)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            UseShellExecute = false,
            CreateNoWindow = true,
        };
        if (Path.GetFileNameWithoutExtension(program).Equals("dotnet", StringComparison.OrdinalIgnoreCase))
            start.ArgumentList.Add(Path.Combine(AppContext.BaseDirectory, typeof(OwnProgram).Module.Name));
        foreach (var argument in arguments)
            start.ArgumentList.Add(argument);
        return Process.Start(start)!;
    }
}
