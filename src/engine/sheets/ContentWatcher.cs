namespace Engine;

/// <summary>Takes sheets into the running game as soon as they are saved. For those who make content, not for players.</summary>
public sealed class ContentWatcher : IDisposable
{
    // Editors save in several steps.
    private const int settleMS = 100;

    private readonly FileSystemWatcher _files;
    private readonly Timer _settled;
    private readonly SheetErrorOverlay _board = new();

    public ContentWatcher(string folder)
    {
        _settled = new(_ => MainThread.Post(Update));
        _files = new(folder, "*.sheet") { IncludeSubdirectories = true };
        _files.Changed += OnSaved;
        _files.Created += OnSaved;
        _files.Deleted += OnSaved;
        _files.Renamed += OnSaved;
        _files.EnableRaisingEvents = true;
    }

    public void Dispose()
    {
        _files.Dispose();
        _settled.Dispose();
    }

    private void OnSaved(object sender, FileSystemEventArgs saved) => _settled.Change(settleMS, Timeout.Infinite);

    private void Update()
    {
        try
        {
            _board.Show(Resources.Update());
        }
        catch (IOException) // somebody is still writing
        {
            _settled.Change(settleMS, Timeout.Infinite);
        }
    }
}
