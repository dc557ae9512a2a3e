using System.Reflection;

namespace Tests.OfSheets;

/// <summary>The content as the game ships it.</summary>
public sealed class ContentTests : EngineTest
{
    private readonly NullabilityInfoContext _nullability = new();

    [SetUp]
    public void OpenContent() => Resources.Open(ContentFolder.path, Assembly.Load("Game"));

    [Test]
    public void AllContentIsRight()
    {
        Resources.content.CheckScenes();
        Assert.That(Resources.content.errors.ToList().Select(error => error.ToString()), Is.Empty);
    }

    /// <summary>A field that may not be null, and has no value from the code, is for content to set. Templates that others are made from may leave that to them.</summary>
    [Test]
    public void ContentSetsWhatItMustSet()
    {
        var content = Resources.content;
        var originals = content.items.byPath.Values.SelectMany(GetOriginals).ToHashSet();
        var missing = new List<string>();
        foreach (var (path, item) in content.items.byPath)
            if (item.kind == NodeKind.Asset)
                missing.AddRange(GetMissing(content.made[path], path));
            else if (item.kind == NodeKind.Scene)
                missing.AddRange(content.MakeScene(path)!.SelectMany(GetMissingBelow));
            else if (!originals.Contains(item.name))
                missing.AddRange(GetMissingBelow((SceneObject)content.made[path]));
        Assert.That(missing, Is.Empty);
    }

    private static IEnumerable<string> GetOriginals(SheetNode node) =>
        node.children.SelectMany(GetOriginals).Append(node.from[(node.from.LastIndexOf('/') + 1)..]);

    private IEnumerable<string> GetMissingBelow(SceneObject sceneObject) =>
        sceneObject
            .componentList.SelectMany(component => GetMissing(component, sceneObject.path))
            .Concat(ReloadMatcher.GetChildren(sceneObject).SelectMany(GetMissingBelow));

    private IEnumerable<string> GetMissing(object owner, string path) =>
        from field in FieldPlan.Of(owner.GetType()).fields
        where
            !field.info!.FieldType.IsValueType
            && field.Get(owner) is null
            && _nullability.Create(field.info).WriteState == NullabilityState.NotNull
        select $"{path}: {owner.GetType().Name} needs {field.name}";
}
