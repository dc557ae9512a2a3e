using Desktop;
using Engine;

namespace App;

/// <summary>
/// Saves what a player would see of one thing: picture NAME FILE.png, with --above, --time SECONDS, --turn DEGREES and
/// --distance FACTOR. Of an arena it shows the place --x X --y Y as in battle. Its size may be another: --width and --height.
/// </summary>
public static class Picture
{
    private const double step = 1 / 60.0;

    public static int Run(string[] arguments)
    {
        if (arguments.Length < 2)
        {
            Console.Error.WriteLine("What, and into which file? picture Pip pip.png");
            return 2;
        }
        Play.OpenContent();
        using var window = new Window(
            "Skirmora",
            (int)Options.GetNumber(arguments, "--width", 1280),
            (int)Options.GetNumber(arguments, "--height", 720),
            hidden: true
        );
        window.TakeInput(); // from now on everybody knows how large it is
        var stage = new Stage
        {
            fromAbove = arguments.Contains("--above"),
            turn = Options.GetNumber(arguments, "--turn", 25),
            distance = Options.GetNumber(arguments, "--distance", 1),
            place = new(Options.GetNumber(arguments, "--x", 0), Options.GetNumber(arguments, "--y", 0)),
        };
        if (!stage.Show(arguments[0]))
        {
            Console.Error.WriteLine($"Nothing is called '{arguments[0]}'.");
            return 1;
        }
        stage.Replay();
        double end = Time.time + Options.GetNumber(arguments, "--time", 0.1f);
        do window.RunFrame(Math.Min(step, end - Time.time));
        while (Time.time < end);
        Window.SavePicture(arguments[1]);
        return 0;
    }
}
