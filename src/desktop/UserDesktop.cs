using System.ComponentModel;
using System.Diagnostics;
using Raylib_cs;

namespace Desktop;

/// <summary>The clipboard, and the programs that open links.</summary>
internal sealed class UserDesktop : IDesktop
{
    public void CopyText(string text) => Raylib.SetClipboardText(text);

    public string PasteText()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.None); // it warns of a clipboard that is empty or holds a picture
        var text = Raylib.GetClipboardText_();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        return text;
    }

    /// <summary>No shell reads the address: it goes to the system's opener as one argument.</summary>
    public void OpenLink(Uri link)
    {
        var opener = OperatingSystem.IsWindows()
            ? new ProcessStartInfo(link.AbsoluteUri) { UseShellExecute = true } // the only way there; this starts no shell
            : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open") { ArgumentList = { link.AbsoluteUri } };
        try
        {
            Process.Start(opener)?.Dispose();
        }
        catch (Win32Exception exception)
        {
            Log.Warning("Link Not Opened: " + exception.Message);
        }
    }
}
