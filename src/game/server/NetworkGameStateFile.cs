using System.Globalization;

/// <summary>Keeps a small text file with the number of players, for programs that watch the server.</summary>
public sealed class NetworkGameStateFile
{
    private const string playersKey = "players";
    private const int writeIntervalMS = 1000;

    private readonly string _filePath;
    private readonly Thread _writeThread;
    private readonly ManualResetEventSlim _stopped = new();
    private volatile int _playerCount;

    /// <param name="path">Below the profile's folder, beginning with a slash.</param>
    public NetworkGameStateFile(string path)
    {
        _filePath = StoredSettings.folder + path;
        _writeThread = new(Write) { IsBackground = true, Name = nameof(NetworkGameStateFile) };
        _writeThread.Start();
    }

    public void SetPlayerCount(int count) => _playerCount = count;

    /// <summary>Nothing is written after this.</summary>
    public void Stop()
    {
        _stopped.Set();
        _writeThread.Join();
    }

    /// <summary>Writes each new count, at most once a second. After a failure it tries again, and only the first one is logged.</summary>
    private void Write()
    {
        int written = -1;
        bool failed = false;
        do
        {
            int count = _playerCount;
            if (count == written)
                continue;
            try
            {
                // Written aside and renamed, so that nobody reads half of it.
                Directory.CreateDirectory(Path.GetDirectoryName(_filePath)!);
                File.WriteAllText(_filePath + ".new", string.Create(CultureInfo.InvariantCulture, $"{playersKey} {count}\n"));
                File.Move(_filePath + ".new", _filePath, overwrite: true);
                written = count;
                failed = false;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                if (!failed)
                    Log.Warning("Status File Not Written: " + exception.Message);
                failed = true;
            }
        } while (!_stopped.Wait(writeIntervalMS));
    }
}
