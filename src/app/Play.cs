using System.Reflection;
using Desktop;
using Engine;

namespace App;

/// <summary>Opens the window and plays.</summary>
public static class Play
{
    private const string firstScene = "stages/FirstLight";

    public static int Run(string[] arguments)
    {
        OpenContent();
        using var watcher = ContentFolder.isSource ? new ContentWatcher(ContentFolder.path) : null;
        using var window = new Window("Skirmora");
        Scenes.Load(firstScene);
        while (!window.isClosing) window.RunFrame();
        return 0;
    }

    public static void OpenContent() => Resources.Open(ContentFolder.path, Assembly.Load("Game"));
}
