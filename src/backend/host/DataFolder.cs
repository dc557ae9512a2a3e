using System.Globalization;

namespace Backend;

/// <summary>
/// The folder with the players' file, the servers' key and the logs. One backend at a time uses it, and other users of the
/// computer cannot read its secrets.
/// </summary>
public sealed class DataFolder : IDisposable
{
    private const string lockName = "lock";
    private const string databaseName = "players.db";
    private const string keyName = "server.key";
    private const string portName = "port";
    private const UnixFileMode ownersFolder = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
    private static readonly TimeSpan _lockInterval = TimeSpan.FromMilliseconds(50);

    public string path { get; }
    public string databaseFile => Path.Combine(path, databaseName);
    public string keyFile => Path.Combine(path, keyName);
    public ServerKeys keys { get; }

    /// <summary>Locked as long as this backend runs, however it ends.</summary>
    private readonly FileStream _lock;

    private string portFile => Path.Combine(path, portName);

    private DataFolder(string path, FileStream folderLock)
    {
        this.path = path;
        _lock = folderLock;
        HidePort(); // of a backend that crashed
        keys = new(ReadKey());
        CreateForOwner(databaseFile);
    }

    /// <summary>Null when the folder cannot be used, and a sentence that says why.</summary>
    /// <param name="mayWait">Asked again and again while another backend has the folder; null to give up at once.</param>
    public static DataFolder? Open(string path, out string problem, Func<bool>? mayWait = null)
    {
        problem = "";
        FileStream? folderLock = null;
        try
        {
            CreateFolder(path);
            while ((folderLock = FileLock.TryTake(Path.Combine(path, lockName))) == null && mayWait?.Invoke() == true)
                Thread.Sleep(_lockInterval);
            if (folderLock != null)
                return new(path, folderLock);
            problem = $"Another backend uses the folder {path}. End it, or the game that has started it.";
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            folderLock?.Dispose();
            problem = $"The folder {path} cannot be used: {exception.Message.TrimEnd('.')}.";
            return null;
        }
    }

    /// <summary>Whether backends have kept their data here.</summary>
    public static bool Exists(string path) => File.Exists(Path.Combine(path, lockName));

    /// <summary>The TCP port of the backend that uses the folder now; null when none does, or none is ready.</summary>
    public static int? FindPort(string path)
    {
        try
        {
            // A backend that crashed leaves its port, where anybody may listen now, but not its lock.
            return FileLock.IsTaken(Path.Combine(path, lockName))
                ? int.Parse(File.ReadAllText(Path.Combine(path, portName)), CultureInfo.InvariantCulture)
                : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
        {
            return null;
        }
    }

    /// <summary>Lets games and servers of this user find the backend.</summary>
    public void ShowPort(int port)
    {
        var newer = portFile + ".new";
        File.WriteAllText(newer, port.ToString(CultureInfo.InvariantCulture));
        SharedFile.Replace(portFile, newer);
    }

    public void HidePort() => SharedFile.Delete(portFile);

    public void Dispose() => _lock.Dispose();

    private static void CreateFolder(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, ownersFolder);
    }

    private string ReadKey()
    {
        if (File.Exists(keyFile) && File.ReadAllText(keyFile).Trim() is { Length: > 0 } known)
            return known;
        var key = ServerKeys.MakeTitleSecretKey();
        CreateForOwner(keyFile);
        File.WriteAllText(keyFile, key);
        return key;
    }

    private static void CreateForOwner(string file)
    {
        if (File.Exists(file) || Directory.Exists(file))
            return;
        OwnerFile.Open(file, FileMode.CreateNew).Dispose();
    }
}
