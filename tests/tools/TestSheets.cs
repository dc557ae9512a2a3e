namespace Tests;

/// <summary>Reads sheets that stand in a test itself, with the components and assets of the tests.</summary>
internal static class TestSheets
{
    public static readonly SheetTypes types = new([
        typeof(Component).Assembly,
        typeof(RoutineHelper).Assembly,
        typeof(TestSheets).Assembly,
    ]);

    /// <summary>The sheets are called "1.sheet", "2.sheet" and so on. From now on their scenes can be loaded.</summary>
    public static Content Read(params string[] sheets)
    {
        var content = new Content(types, sheets.Select((text, index) => new SheetFile($"{index + 1}.sheet", text)));
        content.CheckScenes();
        Scenes.source = content.MakeScene;
        return content;
    }

    public static Content ReadCorrect(params string[] sheets)
    {
        var content = Read(sheets);
        Assert.That(content.errors.ToList(), Is.Empty);
        return content;
    }
}
