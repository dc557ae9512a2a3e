using System.Numerics;
using Desktop;
using Engine;
using Game;

namespace App;

/// <summary>
/// The files of one arena: the scene that clients and servers load, its light map, the floor plan for the next edit,
/// a preview picture, and the players' map.
/// </summary>
internal sealed class BakedArena(ArenaRecipe recipe, ArenaBake bake)
{
    private const int texelsPerUnit = 24;

    private string name => recipe.arena;

    /// <summary>Loads the floor plan of an earlier bake into the open scene. False if there is none.</summary>
    public static bool OpenPlan(string scene)
    {
        var plan = Resources
            .content.MakeScene(scene)
            ?.Select(static root => root.GetComponent<LevelGeometry>())
            .FirstOrDefault(static found => found is not null);
        if (plan is null)
            return false;
        SceneObject.Copy(plan);
        return true;
    }

    public void Write()
    {
        Directory.CreateDirectory(Resources.GetPath(Arenas.folder));
        var sun = new SceneObject("Light").AddComponent<SceneLight>();
        sun.baked = WriteLight(sun.towardsSun);
        ShareWalls();
        Sheets.Write(
            $"{Arenas.folder}/{name}.sheet",
            name,
            [sun.sceneObject, .. bake.plan.sectors.Select(static sector => sector.sceneSector!.sceneObject), bake.guards]
        );
        AddPlacedObjects();

        // The plan is stored without the sectors' objects, because opening it builds them again.
        bake.plan.SampleSceneSectorValues();
        foreach (var sector in bake.plan.sectors)
            SceneObject.Destroy(sector.sceneSector!.sceneObject);
        Sheets.Write($"{Arenas.folder}/{name}Plan.sheet", name + "Plan", [bake.plan.sceneObject]);
        SceneObject.Destroy(sun.sceneObject);
    }

    private BakedLight WriteLight(Vector3 towardsSun)
    {
        var scenery = new Scenery(recipe);
        var raster = new ArenaRaster(bake.plan, scenery.pits, recipe.litArea, texelsPerUnit);
        var light = new LightBaker(raster, towardsSun).Bake();
        scenery.AddShade(raster, light);
        PrintMarks(raster, light);
        var file = Arenas.GetLightFile(name);
        StoredPicture.Write(Resources.GetPath(file), light, raster.width);
        ArenaPreview.Save(bake.plan, raster, scenery, light, Resources.GetPath($"{Arenas.folder}/{name}.png"));
        ArenaMap.Save(bake.plan, raster, scenery, Resources.GetPath($"{Arenas.folder}/{name}Map.png"));
        return new()
        {
            name = name + "Light",
            area = recipe.litArea,
            picture = new()
            {
                name = name + "LightPicture",
                file = file,
                width = raster.width,
                height = raster.height,
            },
        };
    }

    private void PrintMarks(ArenaRaster raster, Color32[] light)
    {
        var marks = new List<PrintedMark>();
        recipe.GetComponentsBelow(marks);
        using var printer = new MarkPrinter(raster);
        printer.Print(marks);
        var printed = printer.pixels;
        for (int i = 0; i < light.Length; i++)
            light[i] = light[i] with { a = printed[i] };
    }

    /// <summary>Gives walls of equal length, height and direction one shared mesh. There are hundreds of them.</summary>
    private void ShareWalls()
    {
        var known = new Dictionary<string, Mesh>();
        var renderers = new List<MeshRenderer>();
        foreach (var sector in bake.plan.sectors)
            sector.sceneSector!.GetComponentsBelow(renderers);
        foreach (var renderer in renderers)
        {
            var shape = string.Join(' ', renderer.mesh!.vertices);
            if (known.TryGetValue(shape, out var twin))
                renderer.mesh = twin;
            else
            {
                known[shape] = renderer.mesh;
                renderer.mesh.name = $"{name}_{known.Count}";
            }
        }
    }

    private void AddPlacedObjects()
    {
        var placed = new PlacedObjectLines(recipe);
        var path = Resources.GetPath($"{Arenas.folder}/{name}.sheet");
        var lines = File.ReadAllLines(path).ToList();
        lines.InsertRange(lines.FindIndex(static line => line.StartsWith("scene ", StringComparison.Ordinal)) + 1, placed.Write());
        File.WriteAllText(path + ".new", string.Join('\n', lines) + "\n"); // with the same line ends on every system
        SharedFile.Replace(path, path + ".new");
        if (placed.meshes.Count > 0)
            Sheets.Write($"{Arenas.folder}/{name}Shapes.sheet", placed.meshes);
    }
}
