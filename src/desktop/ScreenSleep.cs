using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Tmds.DBus.Protocol;

namespace Desktop;

/// <summary>Keeps the screen on while somebody plays: systems do not count a gamepad's movements as activity.</summary>
internal sealed partial class ScreenSleep
{
    private const uint untilFurtherNotice = 0x80000000;
    private const uint displayRequired = 2;

    private bool _prevented;
    private Process? _caffeinate; // on macOS
    private Task<DBusConnection?> _inhibitor = Task.FromResult<DBusConnection?>(null); // on Linux

    public bool prevented
    {
        set
        {
            if (_prevented == value)
                return;
            _prevented = value;
            if (OperatingSystem.IsWindows())
                SetThreadExecutionState(value ? untilFurtherNotice | displayRequired : untilFurtherNotice);
            else if (OperatingSystem.IsMacOS())
                RunCaffeinate(value);
            else
                AskDesktop(value);
        }
    }

    [LibraryImport("kernel32.dll")]
    private static partial uint SetThreadExecutionState(uint flags);

    private void RunCaffeinate(bool running)
    {
        _caffeinate?.Kill();
        _caffeinate?.Dispose();
        _caffeinate = null;
        try
        {
            if (running)
                _caffeinate = Process.Start("caffeinate", ["-d", "-w", $"{Environment.ProcessId}"]);
        }
        catch (Win32Exception exception)
        {
            Log.Warning("Screen May Turn Off: " + exception.Message);
        }
    }

    private void AskDesktop(bool inhibits)
    {
        var last = _inhibitor;
        _inhibitor = Task.Run(() => Replace(last, inhibits)); // the first connection takes longer than a frame
    }

    /// <summary>The desktop forgets a request when its connection ends.</summary>
    private static async Task<DBusConnection?> Replace(Task<DBusConnection?> last, bool inhibits)
    {
        (await last)?.Dispose();
        if (!inhibits || DBusAddress.Session is not { } bus)
            return null;
        var connection = new DBusConnection(bus);
        try
        {
            await connection.ConnectAsync();
            await connection.CallMethodAsync(CreateRequest(connection));
            return connection;
        }
        catch (DBusExceptionBase exception)
        {
            Log.Info("Screen May Turn Off: " + exception.Message);
            connection.Dispose();
            return null;
        }
    }

    private static MessageBuffer CreateRequest(DBusConnection connection)
    {
        using var writer = connection.GetMessageWriter();
        writer.WriteMethodCallHeader(
            destination: "org.freedesktop.ScreenSaver",
            path: "/org/freedesktop/ScreenSaver",
            @interface: "org.freedesktop.ScreenSaver",
            member: "Inhibit",
            signature: "ss"
        );
        writer.WriteString("Skirmora");
        writer.WriteString("Playing");
        return writer.CreateMessage();
    }
}
