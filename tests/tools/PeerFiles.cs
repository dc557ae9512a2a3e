using Tests;

/// <summary>
/// Copies of the assemblies for each peer: the runtime uses the code that was compiled in advance only for the first context that loads a file.
/// It has no namespace, so it ends after all tests, and a filter for the classes of a namespace does not select it and thereby all tests.
/// </summary>
[SetUpFixture]
public sealed class PeerFiles
{
    private static DirectoryInfo? _copies;

    /// <summary>Returns the folder of the copies.</summary>
    public static string Copy()
    {
        _copies ??= Directory.CreateTempSubdirectory("skirmora-peers-");
        var folder = _copies.CreateSubdirectory(Guid.NewGuid().ToString());
        foreach (var assembly in PeerLoadContext.own)
        foreach (var file in Directory.GetFiles(AppContext.BaseDirectory, assembly + ".*"))
            File.Copy(file, Path.Combine(folder.FullName, Path.GetFileName(file)));
        return folder.FullName;
    }

    [OneTimeTearDown]
    public void Delete()
    {
        if (!OperatingSystem.IsWindows()) // which locks them until the process has ended
            _copies?.Delete(recursive: true);
    }
}
