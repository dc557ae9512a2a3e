using System.Reflection;
using Game;

namespace Tests.OfUi;

/// <summary>The translations are complete for all texts of the content.</summary>
public sealed class TermTests : EngineTest
{
    [Test]
    public void EveryTextIsTranslatedIntoEveryLanguage()
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        var terms = new Dictionary<string, string>();
        foreach (var template in Resources.LoadAll<Transform>())
            Log(template.sceneObject, terms);
        foreach (var scene in Resources.content.ListScenes())
        foreach (var root in Resources.content.MakeScene(scene)!)
            Log(root, terms);
        foreach (var asset in Resources.LoadAll<ILocalizedObject>().OfType<Asset>())
            ((ILocalizedObject)asset).LogTerms(terms);
        foreach (var key in Localization.instance!.termKeys)
            terms.TryAdd(key, "");
        Assert.That(terms, Is.Not.Empty);

        var missing =
            from code in Localization.instance.languages
            let language = Resources.Load<Language>(Localization.languagesPath + code)!
            from key in terms.Keys
            let index = Localization.instance.termKeys.ToList().IndexOf(key)
            where index < 0 || string.IsNullOrEmpty(language.terms[index])
            select $"{key} in {code}";
        Assert.That(missing, Is.Empty);
    }

    [Test]
    public void EveryMessageOfTheBackendForPlayersIsTranslated()
    {
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        var keys = typeof(Backend.PlayerMessages)
            .GetFields()
            .Select(static message => ((string)message.GetRawConstantValue()!).Replace(' ', '_'));
        Assert.That(keys.Except(Localization.instance!.termKeys), Is.Empty);
    }

    [Test]
    public void EveryTranslationKeyIsUnique()
    {
        var terms = new Spreadsheet(File.ReadAllText(Path.Combine(ContentFolder.path, "terms.csv")));
        Assert.That(Enumerable.Range(0, terms.rows).Select(row => terms[row, 0]), Is.Unique, "what a second row says is never seen");
    }

    private static void Log(SceneObject root, Dictionary<string, string> terms)
    {
        var texts = new List<ILocalizedObject>();
        root.GetComponentsBelow(texts);
        foreach (var text in texts)
            if (text is not LocalizedText { key: "" })
                text.LogTerms(terms); // templates may leave their key to variants
    }
}
