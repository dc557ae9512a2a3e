using Desktop;
using Engine;

namespace App;

/// <summary>
/// Opens any template or scene by its name. Left and right go to the next one, dragging turns it, the wheel brings it nearer,
/// Space plays its effects again, Tab changes between the menus' light and the battle's. Saved sheets show at once.
/// </summary>
public static class Gallery
{
    private const float degreesPerPixel = 0.5f;
    private const float zoomPerNotch = 0.9f;

    public static int Run(string[] arguments)
    {
        if (!Play.ReadScript(arguments, out var script))
            return 2;
        Play.OpenContent();
        var names = Stage.ListNames();
        int index = arguments.Length == 0 || arguments[0].StartsWith('-') ? 0 : names.IndexOf(arguments[0]);
        if (index < 0)
        {
            Console.Error.WriteLine($"Nothing is called '{arguments[0]}'. There are:\n  {string.Join("\n  ", names)}");
            return 1;
        }
        using var window = new Window("Skirmora") { script = script };
        var stage = new Stage();
        Show(stage, names[index]);
        bool isOutdated = false;
        Resources.onUpdated += () => isOutdated = true;
        while (!window.isClosing)
        {
            double seconds = window.TakeInput();
            int step = (Input.GetKeyDown(Key.Right) ? 1 : 0) - (Input.GetKeyDown(Key.Left) ? 1 : 0);
            if (Input.GetKeyDown(Key.Tab))
                stage.fromAbove = !stage.fromAbove;
            if (step != 0 || isOutdated || Input.GetKeyDown(Key.Tab))
                Show(stage, names[index = (index + step + names.Count) % names.Count]);
            isOutdated = false;
            if (Input.GetKeyDown(Key.Space))
                stage.Replay();
            Turn(stage);
            window.RunFrame(seconds);
        }
        return 0;
    }

    private static void Show(Stage stage, string name)
    {
        stage.Show(name);
        Window.SetTitle($"Skirmora – {name}");
        Console.WriteLine(name);
    }

    private static void Turn(Stage stage)
    {
        if (Input.GetMouseButton(0))
            stage.turn += Input.mouseDelta.X * degreesPerPixel;
        stage.distance *= MathF.Pow(zoomPerNotch, Input.scroll.Y);
        if (Input.GetMouseButton(0) || Input.scroll.Y != 0)
            stage.Aim();
    }
}
