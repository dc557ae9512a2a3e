using System.Runtime.InteropServices;

namespace Tests;

/// <summary>Keeps the clipboard as Xfce's manager does: it never answers windows that hand over their text. For Linux.</summary>
internal sealed partial class SilentClipboardManager : IDisposable
{
    private readonly nint _display = Open(0);

    public SilentClipboardManager()
    {
        Own(_display, GetAtom(_display, "CLIPBOARD_MANAGER", 0), GetRoot(_display), 0);
        Wait(_display, 0);
    }

    public void Dispose() => Close(_display);

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    private static partial nint Open(nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint GetRoot(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XInternAtom", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint GetAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6", EntryPoint = "XSetSelectionOwner")]
    private static partial int Own(nint display, nint selection, nint window, nint time);

    [LibraryImport("libX11.so.6", EntryPoint = "XSync")]
    private static partial int Wait(nint display, int discard);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int Close(nint display);
}
