using System.Text;

namespace Engine;

/// <summary>Files that only the user who runs the game can read, because they hold a secret.</summary>
public static class OwnerFile
{
    /// <summary>Replaces the file whole or not at all, so that neither a crash nor a power cut leaves half of it.</summary>
    public static void Write(string path, string text)
    {
        var newer = path + ".new";
        File.Delete(newer); // one that exists would keep its permissions
        using (var file = Open(newer, FileMode.CreateNew))
        {
            file.Write(Encoding.UTF8.GetBytes(text));
            file.Flush(flushToDisk: true); // or the disk may learn the new name before the content
        }
        File.Move(newer, path, overwrite: true);
    }

    /// <summary>Nobody else can open the file meanwhile.</summary>
    public static FileStream Open(string path, FileMode mode)
    {
        var options = new FileStreamOptions
        {
            Mode = mode,
            Access = FileAccess.ReadWrite,
            Share = FileShare.None,
        };
        if (!OperatingSystem.IsWindows()) // there, only its owner can read a user's folder for settings
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return new(path, options);
    }
}
