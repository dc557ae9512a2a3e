using System.Runtime.InteropServices;

namespace App;

/// <summary>Shows why the program could not go on, when it has no console: on Windows, after a click.</summary>
internal static partial class ErrorBox
{
    private const uint errorIcon = 0x10;

    private static readonly bool _isNeeded = OperatingSystem.IsWindows() && Console.OpenStandardError() == Stream.Null;

    /// <summary>From now on a program that ends with an error shows its last line.</summary>
    public static void Prepare()
    {
        if (!_isNeeded)
            return;
        var errors = new LastLine();
        Console.SetError(errors);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            if (Environment.ExitCode != 0 && errors.text != "")
                Show(errors.text);
        };
    }

    public static void Show(string text)
    {
        if (_isNeeded)
            MessageBox(0, text, "Skirmora", errorIcon);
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
