namespace Utilities;

/// <summary>A path in a scene. Its points are relative to this object.</summary>
public abstract class PathBehaviour<T, U> : Component
    where T : Path<U>, new()
    where U : PathPoint<U>, new()
{
    public T path = null!; // set when the component is loaded

    private EditorPathDrawer? _drawer;

    /// <summary>Gives the component a path, and the path its place in the world.</summary>
    public void InitializePath()
    {
        if (path is null)
        {
            path = new();
            path.Initialize();
        }
        path.undoObject ??= this;
        path.transform ??= transform;
    }

    /// <summary>For a level editor: the scene is to be saved. The game saves none.</summary>
    public void MarkSceneDirty() { }

    protected override void OnAfterDeserialize()
    {
        InitializePath();
        path.Refresh(); // a scaled object stretches its path
    }

    protected override void OnEditorDraw()
    {
        _drawer ??= new() { pointColor = new(0, 0, 1), interpolationColor = new(0, 1, 1) };
        path.Draw(_drawer);
    }
}

public class LinearPathBehaviour : PathBehaviour<LinearPath, LinearPathPoint>;
