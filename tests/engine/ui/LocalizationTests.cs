using Game;
using UIDesigner;

namespace Tests.OfUi;

public sealed class LocalizationTests : UiTest
{
    [TestCase("a,\"b,c\",d\n\"x\"\"y\"", "a|b,c|d / x\"y|-|-")]
    [TestCase("ab\"c\"d", "ab\"cd")]
    [TestCase("\"a\r\nb\"\r\n", "a\nb / ")]
    [TestCase("", "")]
    public void CSVIsReadAndWrittenCellByCell(string text, string cells)
    {
        var spreadsheet = new Spreadsheet(text);
        Assert.That(Show(spreadsheet), Is.EqualTo(cells));
        if (!text.Contains('\r'))
            Assert.That(Show(new Spreadsheet(spreadsheet.ToCSV())), Is.EqualTo(cells.Replace("-", "")), "written and read again");
    }

    [TestCase("en_GB.UTF-8", "EN_US FR", "EN_US")]
    [TestCase("en-US", "EN_GB EN_US FR", "EN_GB")]
    [TestCase("en", "EN_GB EN FR", "EN")]
    [TestCase("pt-PT", "PT_BR FR", "PT_BR")]
    [TestCase("nb-NO", "EN NO FR", "NO")]
    [TestCase("zh-Hant-HK", "ZH ZH_TW FR", "ZH_TW")]
    [TestCase("hu", "EN FR", "FR")]
    [TestCase("C", "EN FR", "FR")]
    public void TheSystemLanguagePicksTheClosestTranslation(string system, string languages, string expected)
    {
        using var content = new ContentOnDisk(
            ("Localization.sheet", $"asset Localization : Localization spreadsheet=terms.csv languages=[{languages}] defaultLanguage=FR"),
            ("Languages/All.sheet", string.Join('\n', languages.Split(' ').Select(code => $"asset {code} : Language language={code}"))),
            ("terms.csv", $"key,{languages.Replace(' ', ',')}\nyes,{languages.Replace(' ', ',')}\nno,")
        );
        SystemLanguage.current = system;
        var localization = Localization.instance!;
        Assert.That(
            (localization.currentLanguage.ToString(), localization["yes"], localization["no"], localization["perhaps"]),
            Is.EqualTo((expected, expected, (string?)null, (string?)null))
        );

        int changes = 0;
        localization.onLanguageChanged += () => changes++;
        localization.currentLanguage = LanguageCode.FR;
        localization.currentLanguage = LanguageCode.HU;
        Assert.That(changes, Is.EqualTo(expected == "FR" ? 0 : 1), "a language that falls back to the present one changes nothing");
    }

    [Test]
    public void LabelsFollowTheLanguage()
    {
        Resources.Open(ContentFolder.path, typeof(Localization).Assembly);
        SystemLanguage.current = "en";
        var panel = Open("template Panel sizeDelta=(9, 9)\n  + Text\n  + LocalizedText key=yes");
        var label = panel.GetComponent<Text>()!;
        Assert.That(label.text, Is.EqualTo("YES"));
        Localization.instance!.currentLanguage = LanguageCode.DE;
        Assert.That((label.text, 2450.5f.ToString("n1", TextFormat.culture)), Is.EqualTo(("JA", "2\u00a0450,5")));

        SceneObject.Destroy(panel.sceneObject);
        RunFrames();
        Localization.instance.currentLanguage = LanguageCode.EN;
        Assert.That(label.text, Is.EqualTo("JA"), "a label that is gone no longer listens");
    }

    private static string Show(Spreadsheet sheet) =>
        string.Join(
            " / ",
            Enumerable
                .Range(0, sheet.rows)
                .Select(row => string.Join('|', Enumerable.Range(0, sheet.columns).Select(column => sheet[row, column] ?? "-")))
        );
}
