/*
 * Generates the text of a large scene, reads it once, then 30 times more, and prints how long each
 * phase takes. Reading is timed in two parts: building the content from the text, and making the
 * scene's objects from that content. The first result stands apart because it also bears the
 * one-time costs of code that has not run before.
 */
using System.Diagnostics;
using System.Text;
using Engine;
using Game;

namespace Bench;

/// <summary>Reads a scene of 5,000 objects, as large as an arena.</summary>
internal static class SheetBench
{
    /// <summary>
    /// Each block writes four objects, itself, Side, Top and Glow, which makes 5,000.
    /// </summary>
    private const int blocks = 1250;

    public static void Run()
    {
        var text = WriteSheet();
        var first = Read(text);
        Console.WriteLine($"  {text.Length / 1024} KB, {first.objects} objects, {first.components} components");
        Console.WriteLine($"  first reading of the process: lines {first.lines:F0} ms, objects and fields {first.objectsAndFields:F0} ms");
        // ToList runs all 30 readings at once, and they are sorted by their total. Entry 15 is the
        // upper of the two middle ones, so both printed times come from the same reading and are
        // not separate medians.
        var later = Enumerable.Range(0, 30).Select(_ => Read(text)).OrderBy(run => run.lines + run.objectsAndFields).ToList();
        Console.WriteLine($"  later, in the middle: lines {later[15].lines:F0} ms, objects and fields {later[15].objectsAndFields:F0} ms");
    }

    private static (double lines, double objectsAndFields, int objects, int components) Read(string text)
    {
        long start = Stopwatch.GetTimestamp();
        var content = new Content(new([typeof(Component).Assembly]), [new SheetFile("arena.sheet", text)]);
        double lines = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        start = Stopwatch.GetTimestamp();
        var roots = content.MakeScene("Arena")!;
        double objectsAndFields = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // Errors are printed and objects counted after both times are taken. Three errors are
        // enough to show a broken sheet without flooding the output with one for each block.
        foreach (var error in content.errors.ToList().Take(3))
            Console.WriteLine("  " + error);
        List<Transform> transforms = [];
        List<Component> components = [];
        foreach (var root in roots)
        {
            root.GetComponentsBelow(transforms);
            root.GetComponentsBelow(components);
        }
        return (lines, objectsAndFields, transforms.Count, components.Count);
    }

    private static string WriteSheet()
    {
        var text = new StringBuilder("asset Red : Material\nasset Ball : Mesh\nscene Arena\n");
        // Blocks fill rows of 50: block 60 stands at (10, 1) with rotation 420 % 360 = 60.
        // Indentation carries the nesting, and the empty last line of the literal ends each block
        // with a line break, without which the next would continue its last line.
        for (int i = 0; i < blocks; i++)
            text.Append(
                $"""
                  Block{i}  position=({i % 50}, {i / 50}, -0.5) rotation={i * 7 % 360} scale=(1, 2, 1) layer={Layers.block}
                    + MeshRenderer  mesh=Ball materials=[Red]
                    + PolygonCollider  path=[(0, 0), (1, 0), (1, 1), (0, 1)]
                    Side
                      + BoxCollider  size=(1, 2) offset=(0.5, 0)
                    Top  position=(0, 0, -1)
                      + MeshRenderer  mesh=Ball materials=[Red]
                    Glow
                      + ParticleSystem duration=2 rate=10 lifetime=(1, 2) color=#ffffff size=[(0, 0), (1, 1)]

                """
            );
        return text.ToString();
    }
}
