using System.Runtime.InteropServices;

namespace Tests;

/// <summary>Tells windows opened from now on that the screen is scaled, as a player's system may be set. For Linux.</summary>
internal sealed partial class ScaledScreen : IDisposable
{
    private const nint resourceManager = 23;
    private const nint text = 31;
    private const int usualDpi = 96;

    private readonly nint _display = Open(0);

    public ScaledScreen(float scale)
    {
        var setting = $"Xft.dpi:\t{usualDpi * scale}\n";
        Change(_display, GetRoot(_display), resourceManager, text, 8, 0, setting, setting.Length);
        Wait(_display, 0);
    }

    public void Dispose()
    {
        Delete(_display, GetRoot(_display), resourceManager);
        Close(_display);
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    private static partial nint Open(nint name);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint GetRoot(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XChangeProperty", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Change(nint display, nint window, nint property, nint type, int bits, int mode, string value, int length);

    [LibraryImport("libX11.so.6", EntryPoint = "XDeleteProperty")]
    private static partial int Delete(nint display, nint window, nint property);

    [LibraryImport("libX11.so.6", EntryPoint = "XSync")]
    private static partial int Wait(nint display, int discard);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int Close(nint display);
}
