namespace Tests;

/// <summary>Temporary content files, for tests of resources and hot reload.</summary>
internal sealed class ContentOnDisk : IDisposable
{
    public readonly string folder = Directory.CreateTempSubdirectory("content").FullName;

    public ContentOnDisk(params (string file, string text)[] files)
    {
        foreach (var (file, text) in files)
            Save(file, text);
        Assert.That(Resources.Open(folder, [typeof(Game.Localization).Assembly, .. TestSheets.assemblies]), Is.Empty);
    }

    public void Save(string file, string text)
    {
        var path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    public void Dispose()
    {
        Directory.Delete(folder, recursive: true);
        Resources.Open("");
    }
}
