namespace Engine;

/// <summary>
/// Files that another program may just have open, such as a second game or a virus scanner. Windows then refuses to read, delete or
/// replace them, so this tries again for two seconds.
/// </summary>
public static class SharedFile
{
    private const int tries = 40;
    private static readonly TimeSpan _interval = TimeSpan.FromMilliseconds(50);

    public static byte[] Read(string path)
    {
        byte[] bytes = [];
        Insist(() => bytes = File.ReadAllBytes(path));
        return bytes;
    }

    public static void Delete(string path) => Insist(() => File.Delete(path));

    /// <summary>At once, so that nobody reads half of it.</summary>
    public static void Replace(string path, string newer) => Insist(() => File.Move(newer, path, overwrite: true));

    private static void Insist(Action action)
    {
        for (int i = 1; i < tries; i++)
            try
            {
                action();
                return;
            }
            catch (Exception exception) when (OperatingSystem.IsWindows() && exception is (IOException or UnauthorizedAccessException))
            {
                Thread.Sleep(_interval);
            }
        action();
    }
}
