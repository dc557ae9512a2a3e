using System.Globalization;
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
        if (arguments.Length < 2) { Console.Error.WriteLine("What, and into which file? picture Pip pip.png"); return 2; }
        Play.OpenContent();
        using var window = new Window("Skirmora", (int)Number(arguments, "--width", 1280), (int)Number(arguments, "--height", 720), hidden: true);
        window.TakeInput();     // from now on everybody knows how large it is
        var stage = new Stage
        {
            fromAbove = arguments.Contains("--above"),
            turn = Number(arguments, "--turn", 25),
            distance = Number(arguments, "--distance", 1),
            place = new(Number(arguments, "--x", 0), Number(arguments, "--y", 0)),
        };
        if (!stage.Show(arguments[0])) { Console.Error.WriteLine($"Nothing is called '{arguments[0]}'."); return 1; }
        stage.Replay();
        double end = Time.time + Number(arguments, "--time", 0.1f);
        do window.RunFrame(Math.Min(step, end - Time.time));
        while (Time.time < end);
        Window.SavePicture(arguments[1]);
        return 0;
    }

    private static float Number(string[] arguments, string option, float usual) =>
        Array.IndexOf(arguments, option) is >= 0 and var at && at + 1 < arguments.Length ? float.Parse(arguments[at + 1], CultureInfo.InvariantCulture) : usual;
}
