using System.Runtime.InteropServices;

namespace App;

/// <summary>Shows why the program could not go on, when it has no console: on Windows, after a click.</summary>
internal static partial class ErrorBox
{
    private const uint errorIcon = 0x10;

    public static void Prepare()
    {
        if (!OperatingSystem.IsWindows() || Console.OpenStandardError() != Stream.Null)
            return;
        var errors = new LastLine();
        Console.SetError(errors);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            if (Environment.ExitCode != 0 && errors.text != "")
                MessageBox(0, errors.text, "Skirmora", errorIcon);
        };
    }

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint type);

    /// <summary>A program that fails says why in its last line.</summary>
    private sealed class LastLine : StringWriter
    {
        public string text { get; private set; } = "";

        public override void WriteLine(string? value) => text = value ?? "";
    }
}
