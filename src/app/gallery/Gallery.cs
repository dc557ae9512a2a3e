/*
 * Runs the gallery command in one loop around a single Stage. Run opens the profile and the
 * content, takes the names from Stage, picks a start index and goes on until the window closes.
 * Each pass takes input first, then changes the item through Show or the view through Turn, and
 * runs the frame last.
 */
using System.CommandLine;
using Desktop;
using Engine;

namespace App;

/// <summary>
/// Shows any template or scene by its name. The left and right keys go to the next one, dragging turns it, the wheel zooms, Space
/// replays its effects, and Tab changes between the menus' light and the battle's. Saved sheets show at once. A scene that hosts a match
/// gets all input itself.
/// </summary>
internal static class Gallery
{
    private const float degreesPerPixel = 0.5f;
    private const float zoomPerNotch = 0.9f;

    private static readonly Argument<string?> _name = new("name")
    {
        Description = "A template, scene, mesh, picture or sound; the first one if omitted",
        Arity = ArgumentArity.ZeroOrOne,
    };

    private static readonly Option<bool> _list = new("--list") { Description = "Print all names instead" };

    public static Command CreateCommand()
    {
        var command = new Command("gallery", "Show any template or scene in a window, such as Pip") { _name, _list, ScriptOption.instance };
        command.SetAction(Run);
        return command;
    }

    private static int Run(ParseResult arguments)
    {
        Profile.Open(arguments);
        Play.OpenContent();
        var names = Stage.ListNames();
        if (arguments.GetValue(_list))
        {
            Console.WriteLine(string.Join('\n', names));
            return 0;
        }
        // IndexOf gives -1 for an unknown name, which ends the command below before a window
        // opens.
        int index = arguments.GetValue(_name) is { } name ? names.IndexOf(name) : 0;
        if (index < 0)
            return Program.Fail($"Nothing is called '{arguments.GetValue(_name)}'. 'skirmora gallery --list' names everything.");
        using var window = new Window("Skirmora") { script = arguments.GetValue(ScriptOption.instance) };
        var stage = new Stage();
        Show(stage, names[index]);
        bool isOutdated = false;
        // Only sets a flag, so the reload happens at one place in the loop.
        Resources.onUpdated += () => isOutdated = true;
        while (!window.isClosing)
        {
            double seconds = window.TakeInput();
            // Only Stage.Show can change isPlayed, and this branch skips it, so a hosted match
            // stays until the window closes.
            if (stage.isPlayed)
            {
                window.RunFrame(seconds);
                continue;
            }
            int step = (Input.GetKeyDown(Key.Right) ? 1 : 0) - (Input.GetKeyDown(Key.Left) ? 1 : 0);
            if (Input.GetKeyDown(Key.Tab))
                stage.fromAbove = !stage.fromAbove;
            // Adding the count keeps the index from going below zero: with 5 names, left from 0
            // gives (0 - 1 + 5) % 5 = 4. A step of 0 loads the same name again.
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
        // Two notches up multiply the distance by 0.9 * 0.9 = 0.81; no scrolling gives a factor of
        // 1.
        stage.distance *= MathF.Pow(zoomPerNotch, Input.scroll.Y);
        if (Input.GetMouseButton(0) || Input.scroll.Y != 0)
            stage.Aim();
    }
}
