using System.Text.RegularExpressions;

namespace Tests.OfSheets;

/// <summary>Checks the examples in docs/.</summary>
public sealed partial class GuideTests : EngineTest
{
    [GeneratedRegex("^```sheet\n(.*?)^```", RegexOptions.Singleline | RegexOptions.Multiline)]
    private static partial Regex Example { get; }

    /// <summary>The examples may refer to all shipped content.</summary>
    [TestCase("abilities.md"), TestCase("arenas.md"), TestCase("content.md"), TestCase("guns.md"), TestCase("sounds.md")]
    public void TheExamplesInTheDocsAreValid(string page)
    {
        var guide = File.ReadAllText(Path.Combine(ContentFolder.path, "../docs", page));
        var examples = Example.Matches(guide).Select(match => match.Groups[1].Value).ToArray();
        Assert.That(examples, Is.Not.Empty);

        var content = new Content(
            TestSheets.types,
            [.. ReadSheets(), .. examples.Select((text, index) => new SheetFile($"guide/{index}.sheet", AsItem(text, index)))],
            ContentFolder.path
        );
        Assert.That(content.errors.ToList(), Is.Empty);
    }

    /// <summary>Some examples are children of an arena.</summary>
    private static string AsItem(string example, int index) => example[0] == ' ' ? $"scene Arena{index}\n{example}" : example;

    private static IEnumerable<SheetFile> ReadSheets() =>
        from path in Directory.EnumerateFiles(ContentFolder.path, "*.sheet", SearchOption.AllDirectories)
        select new SheetFile(Path.GetRelativePath(ContentFolder.path, path).Replace('\\', '/'), File.ReadAllText(path));
}
