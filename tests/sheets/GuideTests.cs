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
        TestSheets.ReadCorrect(examples);
    }
}
