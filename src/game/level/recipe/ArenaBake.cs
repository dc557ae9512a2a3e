using System.Numerics;

namespace Game;

/// <summary>Runs a recipe in the open scene, and creates the floor plan and its baked scene objects.</summary>
public sealed class ArenaBake
{
    private const float guardInset = 0.25f;

    /// <summary>Errors of the arena with their positions. An arena with errors must not be played.</summary>
    public List<string> faults { get; } = [];
    public LevelGeometry plan { get; }

    /// <summary>Colliders that fill the areas closed to tanks.</summary>
    public SceneObject guards { get; } = new("Guards");

    public ArenaBake(ArenaRecipe recipe)
    {
        plan = LevelGeometry.GetLevelGeometryInScene();
        plan.defaultFloorMaterial = recipe.defaultFloorMaterial;
        plan.defaultWallMaterial = recipe.defaultWallMaterial;
        Log.onMessage += AddLoggedError;
        plan.RefreshSceneSectors(force: false);
        foreach (var step in recipe.steps)
            if (step.Run(this) is { } fault)
                faults.Add($"{step.GetType().Name} \"{step.name}\": {fault}");
        Log.onMessage -= AddLoggedError;
        foreach (var sector in plan.sectors)
            if (sector.floorHeight != 0 && sector.shape is not null)
                AddGuard(sector, sector.floorHeight > 0 ? recipe.raisedGuard : recipe.sunkenGuard);

        faults.AddRange(FloorPlanCheck.FindFaults(plan));
        BuildShapes(recipe);
        CheckPlacedObjects(recipe);
        CheckSpawnPoints(recipe);
        CheckWires(recipe);
    }

    private void CheckSpawnPoints(ArenaRecipe recipe)
    {
        var points = new List<SpawnPoint>();
        foreach (var root in recipe.placedObjects)
            root.GetComponentsBelow(points);
        foreach (var point in points)
            if (plan.GetSector(point.transform.position.AsVector2()) is not { floorHeight: 0 })
                faults.Add(
                    $"At ({point.transform.position.X}, {point.transform.position.Y}): no tank can stand on \"{point.sceneObject.name}\""
                );
    }

    /// <summary>Builds the meshes of rocks and water, and the outlines of rocks.</summary>
    private void BuildShapes(ArenaRecipe recipe)
    {
        var shapes = new List<IBakedShape>();
        foreach (var root in recipe.placedObjects)
            root.GetComponentsBelow(shapes);
        foreach (var shape in shapes)
        {
            shape.Refresh();
            if (shape.FindFault() is { } fault)
                faults.Add($"\"{((Component)shape).sceneObject.name}\" {fault}");
        }
    }

    /// <summary>Peers identify placed objects by type, name and position, so these must be unique in combination.</summary>
    private void CheckPlacedObjects(ArenaRecipe recipe)
    {
        var placed = new List<NetworkWorldPlacedBehaviour>();
        foreach (var root in recipe.placedObjects)
            root.GetComponentsBelow(placed);
        foreach (
            var twins in placed
                .GroupBy(static thing => (type: thing.GetType(), thing.sceneObject.name, thing.transform.position))
                .Where(static twins => twins.Count() > 1)
        )
            faults.Add(
                $"At ({twins.Key.position.X}, {twins.Key.position.Y}): {twins.Count()} of {twins.Key.type.Name} named \"{twins.Key.name}\""
            );
    }

    /// <summary>In play, a wire that leads nowhere would do nothing without a word.</summary>
    private void CheckWires(ArenaRecipe recipe)
    {
        var switches = new List<Trigger>();
        foreach (var root in recipe.placedObjects)
            root.GetComponentsBelow(switches);
        var wires = switches.SelectMany(static trigger => trigger.switchOnListeners.Concat(trigger.switchOffListeners));
        foreach (
            var operations in wires
                .Where(static wire => wire.fault == null)
                .ToLookup(static wire => wire.triggerableObject, static wire => wire.method)
        )
            if (operations.All(static method => method == "Deactivate"))
                Log.Warning($"\"{operations.Key!.sceneObject.name}\" Is Only Ever Deactivated");
        foreach (var trigger in switches)
        foreach (var wire in trigger.switchOnListeners.Concat(trigger.switchOffListeners))
            if (wire.fault is { } fault)
                faults.Add(
                    $"At ({trigger.transform.position.X}, {trigger.transform.position.Y}): \"{trigger.sceneObject.name}\" has {fault}"
                );
    }

    private void AddLoggedError(string text, string stackTrace, LogLevel level)
    {
        if (level == LogLevel.Error)
            faults.Add(text);
    }

    /// <summary>The sectors that lie completely inside a polygon that was just added.</summary>
    public List<LevelSector> GetSectorsInside(List<IntVector2> outline) =>
        plan.GetOverlappingSectors(outline).FindAll(sector => IsInside(sector, outline));

    /// <summary>
    /// Fills a sector with a slightly smaller solid collider, so that spawn points are never chosen inside it. Tanks slide along
    /// the wall, not along this collider.
    /// </summary>
    private void AddGuard(LevelSector sector, Layer layer)
    {
        var outline = GetCorners(sector.shape!);
        IntPolygon2D.AddHolesToPoints(outline, [.. sector.holes.Where(LeadsToLevelFloor).Select(GetCorners)]);
        var corners = outline.ConvertAll(static point => point * IntVector2.worldScale).ToArray();
        var guard = new SceneObject("Guard_" + sector.index, guards.transform) { layer = layer.number };
        guard.AddComponent<PolygonCollider>().path =
        [
            .. corners.Zip(Polygon.GetPolygonNormals(corners), static (corner, inwards) => corner + inwards * guardInset),
        ];
    }

    private static List<IntVector2> GetCorners(LevelShape shape) =>
        [.. Enumerable.Range(0, shape.edges).Select(i => shape[i]!.vertex0!.point)];

    /// <summary>Holes without drivable floor are filled too, so that no tank spawns in them.</summary>
    private static bool LeadsToLevelFloor(LevelShape hole) =>
        Enumerable.Range(0, hole.edges).Any(i => hole[i]!.reverse?.sector?.floorHeight == 0);

    /// <summary>
    /// A sector is either completely inside or outside, so testing one triangle's centre is enough. Everything is scaled by 3 to
    /// stay in integers.
    /// </summary>
    private static bool IsInside(LevelSector sector, List<IntVector2> outline)
    {
        var mesh = sector.sceneSector!.inner.floorMesh!;
        var middle = new IntVector2();
        foreach (int corner in mesh.triangles[0].AsSpan(0, 3))
            middle += new IntVector2(mesh.vertices[corner] + sector.center);
        return IntPolygon2D.ContainsPoint(outline.ConvertAll(static point => point + point + point), middle);
    }
}
