namespace Tests;

/// <summary>
/// The port at which a host admits everybody without a ticket. Test projects run side by side, so whoever needs it waits until no other one does.
/// </summary>
public sealed class HostPort : IDisposable
{
    private static readonly TimeSpan _patience = TimeSpan.FromMinutes(3);
    private static readonly string _lockFile = Path.Combine(Path.GetTempPath(), "skirmora-tests-host-port");

    private FileStream? _lock;

    public HostPort() => Assert.That(SpinWait.SpinUntil(TryTake, _patience), "The port of hosts is free");

    private bool TryTake()
    {
        try
        {
            _lock = new(_lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    public void Dispose() => _lock!.Dispose();
}
