using System.Reflection;

namespace Tests.OfSheets;

/// <summary>The shipped content.</summary>
public sealed class ContentTests : EngineTest
{
    private static readonly HashSet<Type> _workshopTypes =
    [
        typeof(Game.DebugLogGUI),
        typeof(Game.HostedYard),
        typeof(Game.OldScreens),
        typeof(Game.TankGameServerViewer),
        typeof(Game.TestMenu),
        typeof(Game.TestModeToggle),
        typeof(Game.TestObjectCount),
        typeof(Game.SetPlayerName),
        typeof(Game.SpawnMenuPlayerList),
        typeof(Game.SpawnMenuTankArea),
        typeof(Game.Deprecated.TankSelectionMenu),
        typeof(Game.Deprecated.TeamManagementMenu),
        typeof(Game.Deprecated.TeamSelectionList),
        typeof(Game.UI.Scoreboard),
        typeof(Game.UI.SetTankUpgradeLevelSlider),
        typeof(Game.UI.Showcase.TankSelectionMenuAutoSelector),
        typeof(Game.UI.TankInfoMenu),
        typeof(Game.UI.TankSelectionButton),
        typeof(Game.UI.TankSelectionIcon),
        typeof(Game.UI.TankSelectionMenu),
        typeof(Game.UI.TestMenuConversion),
    ];

    private readonly NullabilityInfoContext _nullability = new();

    [SetUp]
    public void OpenContent() => Resources.Open(ContentFolder.path, Assembly.Load("Game"));

    [Test]
    public void AllContentLoadsWithoutErrors()
    {
        Resources.content.CheckScenes();
        Assert.That(Resources.content.errors.ToList().Select(error => error.ToString()), Is.Empty);
    }

    /// <summary>
    /// Content must set each non-nullable field without a default. Templates with variants may leave that to the variants.
    /// </summary>
    [Test]
    public void ContentSetsAllRequiredFields()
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

    /// <summary>Players never meet the screens that the gallery keeps for developers.</summary>
    /// <summary>Hostile teams with the same emblem look alike.</summary>
    [Test]
    public void NewTeamsGetAllEmblemsBeforeOneRepeats()
    {
        var emblems = Resources
            .LoadAll<Game.TankPlayerTeamComponents.TankPlayerTeamSettings>("TeamSettings")
            .Select(static team => team.icon!.name)
            .ToList();
        int kinds = emblems.Distinct().Count();
        Assert.That(emblems, Has.Count.EqualTo(Game.TankPlayerTeam.maxTeams));
        Assert.That(emblems.Chunk(kinds), Is.All.Unique);
    }

    [Test]
    public void NoSceneOfTheGameHasAnOldOrDiagnosticScreen()
    {
        var content = Resources.content;
        var scenes = content
            .items.byPath.Where(static item => item.Value.kind == NodeKind.Scene)
            .ToLookup(IsStage, static item => item.Key);
        Assert.That(
            scenes[true].SelectMany(path => content.MakeScene(path)!).SelectMany(GetWorkshopParts).Distinct().Count(),
            Is.EqualTo(_workshopTypes.Count)
        );
        Assert.That(scenes[false].SelectMany(path => content.MakeScene(path)!).SelectMany(GetWorkshopParts), Is.Empty);
    }

    private static bool IsStage(KeyValuePair<string, SheetNode> item) => item.Key.StartsWith("stages/", StringComparison.Ordinal);

    private static IEnumerable<Type> GetWorkshopParts(SceneObject sceneObject) =>
        sceneObject
            .componentList.Select(static component => component.GetType())
            .Where(_workshopTypes.Contains)
            .Concat(ReloadMatcher.GetChildren(sceneObject).SelectMany(GetWorkshopParts));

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
