using System.Collections.Concurrent;
using Engine.Models;

namespace Game;

/// <summary>
/// Builds meshes before they are first drawn, because each one would cause a frame drop. Those for the first menu are
/// built in parallel while the splash screen is shown.
/// </summary>
public sealed class ModelPreloader : Component
{
    public Transform[] templates = [];

    protected override void OnCreate()
    {
        if (Platform.graphics is null)
            return;
        var shown = Settings.Tank.selectedSettings ?? Settings.Tank.firstTank;
        var avatar = shown?.GetWeaponCollection(level: 0, upgradeLevel: 0).avatarTemplate;
        foreach (var mesh in GetMeshes([.. templates, avatar]))
        {
            Task.Run(mesh.Build);
            if (mesh.closeUp is { } finer)
                Task.Run(finer.Build);
        }
    }

    /// <summary>
    /// Builds on half of the cores, to be ready before the player presses a button: effects and tanks, then all other models, then the
    /// detailed tanks for the cards.
    /// </summary>
    public static void BuildForMatches()
    {
        if (Platform.graphics is null)
            return;
        var effects = Resources.LoadAll<Effect>();
        Task.Run(() => PrepareAnimations(effects));
        var tanks = GetMeshes(Resources.LoadAll<Avatar.Tank>());
        List<Mesh> meshes =
        [
            .. GetMeshes(effects),
            .. tanks,
            .. Resources.LoadAll<Model>(),
            .. tanks.Select(static mesh => mesh.closeUp).OfType<Mesh>(),
        ];
        var options = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        var inOrder = Partitioner.Create(meshes, EnumerablePartitionerOptions.NoBuffering);
        Task.Factory.StartNew(() => Parallel.ForEach(inOrder, options, static mesh => mesh.Build()), TaskCreationOptions.LongRunning);
    }

    private static void PrepareAnimations(IEnumerable<Effect> effects)
    {
        var animations = new List<Animation>();
        foreach (var effect in effects)
            effect.GetComponentsBelow(animations);
        foreach (var animation in animations)
            animation.Prepare();
    }

    private static List<Mesh> GetMeshes(IEnumerable<Component?> templates)
    {
        var renderers = new List<MeshRenderer>();
        foreach (var template in templates)
            template?.GetComponentsBelow(renderers);
        return [.. renderers.Select(static renderer => renderer.mesh).OfType<Mesh>().Distinct()];
    }
}
