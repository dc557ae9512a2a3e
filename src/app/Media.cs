/*
 * Adds the media command, which measures pictures and has them entered in sheets. Run opens the
 * content, then hands MediaSheet.Write a table that maps a file extension to the reader that turns
 * such a file into an asset holding its size.
 */
using System.CommandLine;
using Engine;
using SkiaSharp;
using Svg.Skia;

namespace App;

/// <summary>Writes sheets for the pictures in the content folder that no sheet names yet.</summary>
internal static class Media
{
    private static readonly Dictionary<string, Func<string, Asset>> _readers = new() { [".png"] = ReadPicture, [".svg"] = ReadDrawing };

    public static Command CreateCommand()
    {
        var command = new Command("media", "Name new pictures in sheets");
        command.SetAction(static _ => Run());
        return command;
    }

    private static int Run()
    {
        Play.OpenContent();
        Console.WriteLine($"{MediaSheet.Write(_readers)} files named in sheets called {MediaSheet.fileName}");
        return 0;
    }

    private static Texture ReadPicture(string path)
    {
        // The size comes from the codec's header information, so no pixels are decoded.
        using var picture = SKCodec.Create(path);
        return new() { width = picture.Info.Width, height = picture.Info.Height };
    }

    private static Sprite ReadDrawing(string path)
    {
        using var drawing = new SKSvg();
        // The exclamation mark only quiets the compiler: a drawing that yields no picture throws
        // here.
        var area = drawing.Load(path)!.CullRect;
        return new() { size = new(area.Width, area.Height) };
    }
}
