namespace Game;

/// <summary>
/// Describes how an arena is built. The steps below it run from top to bottom; children without steps are placed in the arena as
/// they are.
/// </summary>
public sealed class ArenaRecipe : Component
{
    /// <summary>Name of the scene to create.</summary>
    public string arena = "";

    /// <summary>Scene with a floor plan to start from. If empty, the arena starts without floors.</summary>
    public string plan = "";
    public Material? defaultFloorMaterial;
    public Material? defaultWallMaterial;

    /// <summary>Layer of the colliders that fill raised floors.</summary>
    public Layer raisedGuard = null!;

    /// <summary>Layer of the colliders that fill sunken floors.</summary>
    public Layer sunkenGuard = null!;

    /// <summary>Area that the light map covers: everything that players can see.</summary>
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

    /// <summary>Root objects that are placed in the arena.</summary>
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
