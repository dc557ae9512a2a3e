namespace Engine;

/// <summary>Hot reload: watches the content folder and updates the running game when a sheet is saved. Development only.</summary>
public sealed class ContentWatcher : IDisposable
{
    // Waits until an editor has finished, because some save in several steps.
    private const int settleMS = 100;

    private readonly FileSystemWatcher _files;
    private readonly Timer _settled;
    private readonly SheetErrorOverlay _overlay = new();

    public ContentWatcher(string folder)
    {
        _settled = new(_ => MainThread.Post(Update));
        _files = new(folder, "*.sheet") { IncludeSubdirectories = true };
        _files.Changed += OnSaved;
        _files.Created += OnSaved;
        _files.Deleted += OnSaved;
        _files.Renamed += OnSaved;
        try
        {
            _files.EnableRaisingEvents = true;
        }
        catch (IOException exception) // Linux limits how many programs of one user may watch files
        {
            Log.Warning("Saved Sheets Go Unnoticed: " + exception.Message);
        }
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
            _overlay.Show(Resources.Update());
        }
        // All sheets are read at once. One is still being written, or was just replaced.
        catch (AggregateException exception)
            when (exception.InnerExceptions.All(static inner => inner is IOException or UnauthorizedAccessException))
        {
            _settled.Change(settleMS, Timeout.Infinite);
        }
    }
}
