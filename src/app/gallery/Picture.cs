/*
 * Renders one item in a hidden window and writes it to a PNG file. CheckFile refuses a wrong file
 * ending while the arguments are parsed; Run then sets up a Stage, plays its effects for the
 * wanted time in small frames and saves the last one. The window must take input before the Stage
 * shows anything, because that sets the size of the screen.
 */
using System.CommandLine;
using System.CommandLine.Parsing;
using Desktop;
using Engine;

namespace App;

/// <summary>Saves a screenshot of one template or scene, without showing a window.</summary>
internal static class Picture
{
    private const double step = 1 / 60.0;
    private const int maxPixels = 8192;

    private static readonly Argument<string> _name = new("name") { Description = "A template, scene, mesh or picture, such as Pip" };
    private static readonly Argument<string> _file = new("file") { Description = "Where to save it, such as pip.png" };
    private static readonly Option<bool> _above = new("--above") { Description = "Look from above, as in battle" };
    private static readonly Option<float> _time = NumberOption.Create("--time", "Seconds that effects have played", 0.1f, 0, 600);
    /// <summary>
    /// Changes neither scenes nor UI templates, since Stage.Aim returns early for both.
    /// </summary>
    private static readonly Option<float> _turn = NumberOption.Create("--turn", "Degrees that it is turned", 25f, -360, 360);
    private static readonly Option<float> _distance = NumberOption.Create("--distance", "Camera distance, as a factor", 1f, 0.01f, 100);
    /// <summary>
    /// Like --y, this matters only for a scene without a camera, where Stage places one itself.
    /// </summary>
    private static readonly Option<float> _x = NumberOption.Create("--x", "The place in an arena", 0f, -1000, 1000);
    private static readonly Option<float> _y = NumberOption.Create("--y", "The place in an arena", 0f, -1000, 1000);
    private static readonly Option<int> _width = NumberOption.Create("--width", "Pixels", 1280, 1, maxPixels);
    private static readonly Option<int> _height = NumberOption.Create("--height", "Pixels", 720, 1, maxPixels);

    public static Command CreateCommand()
    {
        var command = new Command("picture", "Save a screenshot of any template or scene")
        {
            _name,
            _file,
            _above,
            _time,
            _turn,
            _distance,
            _x,
            _y,
            _width,
            _height,
        };
        _file.Validators.Add(CheckFile);
        command.SetAction(Run);
        return command;
    }

    private static void CheckFile(ArgumentResult result)
    {
        // The ending may be in any case, so pip.PNG passes.
        var file = result.Tokens[0].Value;
        if (!file.EndsWith(".png", StringComparison.OrdinalIgnoreCase))
            result.AddError($"The name of the picture must end with .png, not '{file}'.");
    }

    private static int Run(ParseResult arguments)
    {
        Profile.Open(arguments);
        Play.OpenContent();
        var name = arguments.GetValue(_name)!;
        if (!Stage.Has(name))
            return Program.Fail($"Nothing is called '{name}'. 'skirmora gallery --list' names everything.");
        using var window = new Window("Skirmora", arguments.GetValue(_width), arguments.GetValue(_height), hidden: true);
        window.TakeInput(); // sets the size of the screen
        // Set before Show, which reads these values when it picks the scene and places the camera.
        var stage = new Stage
        {
            fromAbove = arguments.GetValue(_above),
            turn = arguments.GetValue(_turn),
            distance = arguments.GetValue(_distance),
            place = new(arguments.GetValue(_x), arguments.GetValue(_y)),
        };
        stage.Show(name);
        stage.Replay();
        // Taken after Show and Replay, so loading does not count as playing time.
        double end = Time.time + arguments.GetValue(_time);
        // The last frame is cut to what remains: 0.11 seconds are six frames of 1/60 and one of
        // 0.01. With a time of 0, one frame of no length still runs, so there is something to
        // save.
        do window.RunFrame(Math.Min(step, end - Time.time));
        while (Time.time < end);
        // Frames of no length let the portraits finish without moving the effects on.
        while (Graphics.hasUnfinishedPortraits)
            window.RunFrame(0);
        return Window.SavePicture(arguments.GetValue(_file)!) ? 0 : 1;
    }
}
