using System.Text.RegularExpressions;

namespace Tests.OfSheets;

/// <summary>The page that explains sheets to newcomers.</summary>
public sealed partial class GuideTests : EngineTest
{
    [GeneratedRegex("^```sheet\n(.*?)^```", RegexOptions.Singleline | RegexOptions.Multiline)]
    private static partial Regex Example { get; }

    [Test]
    public void TheExamplesOfTheGuideAreTrue()
    {
        var guide = File.ReadAllText(Path.Combine(ContentFolder.path, "../docs/content.md"));
        var examples = Example.Matches(guide).Select(match => match.Groups[1].Value).ToArray();
        Assert.That(examples, Has.Length.GreaterThan(2));

        // They may use the pieces that all screens are made of.
        var pieces = ReadSheets("interface").Concat(ReadSheets("icons"));
        var content = new Content(TestSheets.types, [.. pieces, .. examples.Select((text, index) => new SheetFile($"guide/{index}.sheet", text))], ContentFolder.path);
        Assert.That(content.errors.ToList(), Is.Empty);
    }

    private static IEnumerable<SheetFile> ReadSheets(string folder) =>
        from path in Directory.EnumerateFiles(Path.Combine(ContentFolder.path, folder), "*.sheet")
        select new SheetFile($"{folder}/{Path.GetFileName(path)}", File.ReadAllText(path));
}
