using Desktop;

namespace Tests.OfMenus;

/// <summary>Clicks through the open screens of a peer with an <see cref="InputScript"/>.</summary>
public static class ScriptedPlay
{
    private const double frame = 1 / 30.0;

    private static InputScript _script = null!;

    public static void Run(params string[] steps)
    {
        for (Begin(steps); Continue(); )
            Frame.Run(frame);
    }

    /// <summary>For a peer whose frames the test runs, with a call of <see cref="Continue"/> before each.</summary>
    public static void Begin(params string[] steps)
    {
        _script = new InputScript(string.Join('\n', steps));
        Assert.That(_script.errors, Is.Empty);
    }

    /// <summary>False when all steps are done.</summary>
    public static bool Continue()
    {
        _script.Write();
        Assert.That(_script.failure, Is.Null);
        return !_script.isOver;
    }

    /// <summary>Two clicks on a button within one frame.</summary>
    public static void ClickTwice(string path)
    {
        var button = Find(path)!.GetComponent<Button>()!;
        button.OnPointerClick(new());
        button.OnPointerClick(new());
    }

    /// <summary>An active object by the end of its path; null if there is none.</summary>
    public static SceneObject? Find(string path)
    {
        var components = new List<Component>();
        Scenes.FindAll(components);
        return components.Find(component => ("/" + component.sceneObject.path).EndsWith("/" + path, StringComparison.Ordinal))?.sceneObject;
    }
}
