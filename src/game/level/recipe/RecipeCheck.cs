using System.Numerics;

namespace Game;

/// <summary>Finds the mistakes of a recipe that would lose a part of the arena without a word, or end the bake.</summary>
public static class RecipeCheck
{
    /// <summary>In units, from the middle of the plan. Farther corners would exceed the numbers of its geometry.</summary>
    private const float farthestCorner = 1000;

    /// <param name="scenes">The names of all other scenes and arenas.</param>
    public static List<string> FindFaults(ArenaRecipe recipe, IReadOnlyCollection<string> scenes)
    {
        var faults = new List<string>();
        if (recipe.arena == "" || recipe.arena.AsSpan().ContainsAny(Path.GetInvalidFileNameChars()) || recipe.arena.Contains('\\'))
            faults.Add($"\"{recipe.arena}\" is no name for an arena");
        else if (scenes.Contains(recipe.arena))
            faults.Add("another scene has this name");
        if (recipe.raisedGuard == null || recipe.sunkenGuard == null)
            faults.Add("raisedGuard and sunkenGuard need a layer");
        if (recipe.litArea is not { width: >= 1, height: >= 1 })
            faults.Add("litArea has no size");
        faults.AddRange(FindFaultyMarks(recipe));
        faults.AddRange(FindTwins(recipe));
        faults.AddRange(FindLostObjects(recipe));
        return faults;
    }

    private static IEnumerable<string> FindFaultyMarks(ArenaRecipe recipe)
    {
        var stencils = new List<PrintedStencil>();
        recipe.GetComponentsBelow(stencils);
        return stencils
            .Where(static mark => mark.stencil == null)
            .Select(static mark => $"At {Describe(mark.at)}: a PrintedStencil without a stencil");
    }

    /// <summary>Placed objects are found in their sheet by name.</summary>
    private static IEnumerable<string> FindTwins(ArenaRecipe recipe) =>
        recipe
            .placedObjects.GroupBy(static placed => placed.name)
            .Where(static twins => twins.Count() > 1)
            .Select(static twins => $"At {Describe(twins.Last())}: a second object named \"{twins.Key}\"");

    /// <summary>A group with steps is not copied into the arena, so nothing else may stand in it.</summary>
    private static IEnumerable<string> FindLostObjects(ArenaRecipe recipe)
    {
        var placed = recipe.placedObjects;
        var found = new List<Component>();
        for (int i = 0; i < recipe.transform.childCount; i++)
        {
            var group = recipe.transform.GetChild(i).sceneObject;
            if (placed.Contains(group))
                continue;
            group.GetComponentsBelow(found);
            foreach (var component in found)
                if (component is not (RecipeStep or PrintedMark or Transform))
                    yield return $"At {Describe(component.sceneObject)}: \"{component.sceneObject.name}\" stands among the steps of \"{group.name}\"";
            found.Clear();
        }
    }

    /// <summary>Null, or what is wrong with the first corner that the plan cannot hold.</summary>
    public static string? FindFarCorner(params ReadOnlySpan<Vector2> corners)
    {
        foreach (var corner in corners)
            if (!(MathF.Max(MathF.Abs(corner.X), MathF.Abs(corner.Y)) <= farthestCorner))
                return $"the corner at ({corner.X}, {corner.Y}) is farther than {farthestCorner} units from the middle";
        return null;
    }

    private static string Describe(SceneObject thing) => Describe(thing.transform.position.AsVector2());

    private static string Describe(Vector2 place) => $"({place.X}, {place.Y})";
}
