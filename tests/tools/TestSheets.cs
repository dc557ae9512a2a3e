using System.Reflection;
using System.Runtime.Loader;

namespace Tests;

/// <summary>Reads sheets from strings, with the tests' own components and assets.</summary>
internal static class TestSheets
{
    /// <summary>Those with components and assets of tests: this one and that of the running test, as this process or peer has loaded them.</summary>
    public static readonly Assembly[] assemblies =
    [
        typeof(TestSheets).Assembly,
        AssemblyLoadContext
            .GetLoadContext(typeof(TestSheets).Assembly)!
            .LoadFromAssemblyName(TestContext.CurrentContext.Test.Type!.Assembly.GetName()),
    ];

    public static readonly SheetTypes types = new([typeof(Component).Assembly, typeof(RoutineHelper).Assembly, .. assemblies]);

    /// <summary>Reads sheets, named "1.sheet", "2.sheet" and so on, and makes their scenes loadable.</summary>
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
