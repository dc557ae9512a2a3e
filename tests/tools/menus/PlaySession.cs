using System.Globalization;
using BackendPlatform.Client;
using Desktop;
using Game;

namespace Tests.OfMenus;

/// <summary>Helpers to play the whole shipped game with scripted input. Needs a fresh peer, because a program starts only once.</summary>
internal static class PlaySession
{
    public static TankPlayer player => TankPlayerController.localPlayerController!.player;
    public static PlayerTank? tank => TankPlayerController.localPlayerController.OrNull()?.tank.OrNull();

    /// <summary>Without a backend: the login stays open, and nothing tells of it.</summary>
    public static void Begin()
    {
        BackendClientAPI.connection = new SilentConnection();
        FinishedTutorial.Pretend();
        Startup.Prepare();
        Scenes.Load("Main");
    }

    /// <summary>Uncovers the menu, as a login does.</summary>
    public static void PassSignIn()
    {
        foreach (var cover in Find<LoginMenu>())
            cover.sceneObject.SetActive(false);
    }

    public static InputScript Read(params string[] steps)
    {
        var script = new InputScript(string.Join('\n', steps));
        Assert.That(script.errors, Is.Empty);
        return script;
    }

    /// <summary>The script step that moves the pointer over a button.</summary>
    public static string PointAt(string button)
    {
        var box = (RectTransform)Find<Button>().Single(found => found.sceneObject.name == button).transform;
        var middle = box.ToWorld(new(box.rect.center, 0));
        return string.Create(CultureInfo.InvariantCulture, $"move {middle.X} {Canvas.size.Y - middle.Y}");
    }

    public static bool IsShown<T>()
        where T : class => Find<T>().Count > 0;

    public static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
