using Desktop;

namespace Tests.OfMenus;

/// <summary>Clicks through the open screens of a peer with an <see cref="InputScript"/>.</summary>
public static class ScriptedPlay
{
    private const double frame = 1 / 30.0;

    public static void Run(params string[] steps)
    {
        var script = new InputScript(string.Join('\n', steps));
        Assert.That(script.errors, Is.Empty);
        for (; !script.isOver; Frame.Run(frame))
            script.Write();
        Assert.That(script.failure, Is.Null);
    }

    /// <summary>An active object by the end of its path; null if there is none.</summary>
    public static SceneObject? Find(string path)
    {
        var components = new List<Component>();
        Scenes.FindAll(components);
        return components.Find(component => ("/" + component.sceneObject.path).EndsWith("/" + path, StringComparison.Ordinal))?.sceneObject;
    }
}
