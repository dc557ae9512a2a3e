namespace Engine;

/// <summary>A file that one program at a time can lock. The system unlocks it when that program ends, however it ends.</summary>
public static class FileLock
{
    // How systems say that a file is locked
    private const int windowsSharingViolation = unchecked((int)0x80070020);
    private const int linuxWouldBlock = 11;
    private const int macWouldBlock = 35;

    /// <summary>Locked until it is disposed. Null while another program has locked it.</summary>
    public static FileStream? TryTake(string path)
    {
        try
        {
            return OwnerFile.Open(path, FileMode.OpenOrCreate);
        }
        catch (IOException exception) when (IsLocked(exception))
        {
            return null;
        }
    }

    /// <summary>Whether a program has locked it now.</summary>
    public static bool IsTaken(string path)
    {
        if (!File.Exists(path))
            return false;
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read);
            return false;
        }
        catch (IOException exception) when (IsLocked(exception))
        {
            return true;
        }
    }

    private static bool IsLocked(IOException exception) => exception.HResult is windowsSharingViolation or linuxWouldBlock or macWouldBlock;
}
