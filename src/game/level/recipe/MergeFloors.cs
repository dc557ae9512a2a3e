using System.Numerics;

namespace Game;

/// <summary>Merges floors into the first one, which keeps its height and materials.</summary>
public sealed class MergeFloors : RecipeStep
{
    public Vector2 at;
    public Vector2[] with = [];

    public override string? Run(ArenaBake bake)
    {
        if (FindSector(bake, at, out var target) is { } fault)
            return fault;
        var others = new List<LevelSector>();
        foreach (var place in with)
        {
            if (FindSector(bake, place, out var other) is { } otherFault)
                return otherFault;
            others.Add(other);
        }
        bake.plan.MergeSectors(target, others, registerUndo: true);
        return others.Count > 0
            ? $"the floor at {Describe(others[0].GetNearestVertex(at)!.point * IntVector2.worldScale)} does not border on it"
            : null;
    }
}
