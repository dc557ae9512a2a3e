using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// A connection to the desktop on Linux, for what Raylib does not say to it. Raylib's window belongs to X11, also in a Wayland session.
/// </summary>
internal sealed unsafe partial class X11Desktop : IDisposable
{
    private const string library = "libX11.so.6";
    private const int selectionNotify = 31;
    private const int clientMessage = 33;
    private const nint windowManager = 3 << 19; // who receives SubstructureNotify and SubstructureRedirect
    private const int eventSize = 24;
    private const int mostValues = 1024;
    private const int longs = 32; // the format of properties and messages that consist of longs
    private const int fromApplication = 1;

    private readonly nint _display;
    private readonly delegate* unmanaged[Cdecl]<nint, nint, int> _otherErrorHandler = XSetErrorHandler(&IgnoreError);

    private X11Desktop(nint display) => _display = display;

    /// <summary>Null on other systems.</summary>
    public static X11Desktop? Open() => OperatingSystem.IsLinux() && XOpenDisplay(null) is not 0 and var display ? new(display) : null;

    public void Dispose()
    {
        XCloseDisplay(_display);
        XSetErrorHandler(_otherErrorHandler);
    }

    /// <summary>
    /// Asks the window manager to fill the screen with this program's window, or to give back its frame and place. False without a window
    /// manager that can.
    /// </summary>
    public bool TrySetFullScreen(bool full)
    {
        nint root = XDefaultRootWindow(_display);
        nint fullScreen = GetAtom("_NET_WM_STATE_FULLSCREEN");
        if (!HasWindowManager(root) || !Read(root, "_NET_SUPPORTED").Contains(fullScreen))
            return false;
        foreach (nint window in Read(root, "_NET_CLIENT_LIST"))
        {
            if (Read(window, "_NET_WM_PID") is not [var process] || process != Environment.ProcessId)
                continue;
            ReadOnlySpan<nint> request = [window, GetAtom("_NET_WM_STATE"), longs, full ? 1 : 0, fullScreen, 0, fromApplication];
            Send(root, windowManager, clientMessage, request);
            return true;
        }
        return false;
    }

    /// <summary>The properties of a crashed window manager stay on the root, but its own window has gone.</summary>
    private bool HasWindowManager(nint root)
    {
        const string check = "_NET_SUPPORTING_WM_CHECK";
        return Read(root, check) is [var manager] && Read(manager, check) is [_];
    }

    /// <summary>The window that answers whoever pastes; 0 if there is none.</summary>
    public nint clipboardOwner => XGetSelectionOwner(_display, GetAtom("CLIPBOARD"));

    /// <summary>Tells a window that has copied a text that the clipboard manager has it.</summary>
    public void AnswerForClipboardManager(nint window) =>
        Send(window, 0, selectionNotify, [window, GetAtom("CLIPBOARD_MANAGER"), GetAtom("SAVE_TARGETS")]);

    /// <summary>A window may close while it is asked about. By default Xlib would then end the program.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int IgnoreError(nint display, nint error) => 0;

    private nint GetAtom(string name) => XInternAtom(_display, name, 0);

    /// <summary>The values of a window's property; none if it lacks that.</summary>
    private nint[] Read(nint window, string property)
    {
        const int anyType = 0;
        nint name = GetAtom(property);
        int error = XGetWindowProperty(
            _display,
            window,
            name,
            0,
            mostValues,
            0,
            anyType,
            out _,
            out int format,
            out nint count,
            out _,
            out nint* values
        );
        if (error != 0)
            return [];
        var read = format == longs ? new ReadOnlySpan<nint>(values, (int)count).ToArray() : [];
        XFree(values);
        return read;
    }

    /// <param name="fields">Those of the event after the first four, which all events have. Each takes the place of a long.</param>
    private void Send(nint window, nint receivers, int type, ReadOnlySpan<nint> fields)
    {
        Span<nint> message = stackalloc nint[eventSize];
        message[0] = type;
        fields.CopyTo(message[4..]);
        XSendEvent(_display, window, 0, receivers, message);
    }

    [LibraryImport(library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport(library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(library)]
    private static partial delegate* unmanaged[Cdecl]<nint, nint, int> XSetErrorHandler(
        delegate* unmanaged[Cdecl]<nint, nint, int> handler
    );

    [LibraryImport(library)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(library)]
    private static partial nint XGetSelectionOwner(nint display, nint selection);

    [LibraryImport(library)]
    private static partial int XGetWindowProperty(
        nint display,
        nint window,
        nint property,
        nint offset,
        nint length,
        int delete,
        nint wantedType,
        out nint type,
        out int format,
        out nint count,
        out nint bytesLeft,
        out nint* values
    );

    [LibraryImport(library)]
    private static partial int XFree(void* memory);

    [LibraryImport(library)]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint receivers, ReadOnlySpan<nint> message);
}
