namespace Game;

/// <summary>
/// Stands on a template that tells how an arena is made. The steps below it run from top to bottom;
/// children without steps are placed in the arena as they are.
/// </summary>
public sealed class ArenaRecipe : Component
{
    /// <summary>The scene that comes out.</summary>
    public string arena = "";

    /// <summary>The scene with the plan of an earlier bake, to go on from; without it the arena begins empty.</summary>
    public string plan = "";
    public Material? defaultFloorMaterial;
    public Material? defaultWallMaterial;

    /// <summary>The layers of the solid bodies that fill raised and sunken floors.</summary>
    public Layer raisedGuard = null!;
    public Layer sunkenGuard = null!;

    /// <summary>What players can get to see: the part of the world whose light is worked out.</summary>
    public Rect litArea;

    public List<RecipeStep> steps
    {
        get
        {
            var steps = new List<RecipeStep>();
            GetComponentsBelow(steps);
            return steps;
        }
    }

    /// <summary>What is placed in the arena, each with all below it.</summary>
    public List<SceneObject> placedObjects
    {
        get
        {
            var placed = new List<SceneObject>();
            var steps = new List<RecipeStep>();
            for (int i = 0; i < transform.childCount; i++)
            {
                var child = transform.GetChild(i).sceneObject;
                child.GetComponentsBelow(steps);
                if (steps.Count == 0)
                    placed.Add(child);
                steps.Clear();
            }
            return placed;
        }
    }
}
