namespace Game;

/// <summary>
/// Works out models before anybody looks at them, because each would stop the picture for some frames. Those that the menu
/// begins with are made on all processors at once, while the first picture is still shown.
/// </summary>
public sealed class ModelPreloader : Component
{
    public Transform[] templates = [];

    protected override void OnCreate()
    {
        if (Platform.graphics is null)
            return;
        Settings.Tank.SelectFirst();
        var avatar = Settings.Tank.selectedSettings?.GetWeaponCollection(level: 0, upgradeLevel: 0).avatarTemplate;
        foreach (var mesh in GetMeshes([.. templates, avatar]))
        {
            Task.Run(mesh.Build);
            if (mesh.closeUp is { } finer)
                Task.Run(finer.Build);
        }
    }

    /// <summary>One after the other, beside the game: all that may come into view in a match, then the tanks as cards show them.</summary>
    public static void BuildForMatches()
    {
        if (Platform.graphics is null)
            return;
        var tanks = GetMeshes(Resources.LoadAll<Avatar.Tank>());
        List<Mesh> meshes =
        [
            .. GetMeshes(Resources.LoadAll<Effect>()),
            .. tanks,
            .. tanks.Select(static mesh => mesh.closeUp).OfType<Mesh>(),
        ];
        Task.Factory.StartNew(() => meshes.ForEach(static mesh => mesh.Build()), TaskCreationOptions.LongRunning);
    }

    private static List<Mesh> GetMeshes(IEnumerable<Component?> templates)
    {
        var renderers = new List<MeshRenderer>();
        foreach (var template in templates)
            template?.GetComponentsBelow(renderers);
        return [.. renderers.Select(static renderer => renderer.mesh).OfType<Mesh>().Distinct()];
    }
}
