/*
 * Times the interface in two stages. The first builds a screen from a small sheet in memory and
 * measures idle frames, drawing into a painter that does nothing, and a value that many bars
 * follow. The second opens a real window, loads a scene and separates the cost of collecting its
 * draws from that of painting them. The engine is reset in between, so the first screen does not
 * weigh on the second.
 */
using System.Numerics;
using Desktop;
using Engine;
using UIDesigner;

namespace Bench;

/// <summary>Measures an interface of 500 bars and texts: idle, drawn without a window, and with every bar changing.</summary>
internal static class ScreenBench
{
    private const int pieces = 500;

    private const string sheet = """
        asset Match : GlobalVariableCollection intVariables=[score]
        template Screen
          + Canvas
        template Piece sizeDelta=(100, 20)
          + Image corner=4
          + ImageFillAmountIntAttachment value=Match.score maxValue=100
          Words anchorMin=(0, 0) anchorMax=(1, 1) sizeDelta=(0, 0)
            + Text text="12 of 20 stars" fontSize=14
        """;

    private static int _score;

    public static void Run()
    {
        var content = new Content(new([typeof(Component).Assembly, typeof(Game.Tweening).Assembly]), [new SheetFile("bench.sheet", sheet)]);
        var screen = SceneObject.Copy(content.Load<Canvas>("Screen")!);
        var piece = content.Load<Image>("Piece")!;
        // Twelve columns, 100 apart, start at x = -590, and rows follow 14 apart from y = -340.
        // Piece 13 lands at (-490, -326). Pieces are 20 high, so neighbouring rows overlap by 6.
        for (int i = 0; i < pieces; i++)
            SceneObject.Copy(piece, screen.transform).rectTransform.anchoredPosition = new(i % 12 * 100 - 590, i / 12 * 14 - 340);
        var match = content.Load<GlobalVariableCollection>("Match")!;
        var painter = new NoPainter();
        Measurement.Print($"frame with {pieces * 2} standing graphics", () => Frame.Run(1 / 60.0));
        Measurement.Print("drawing them, without a window", () => screen.Draw(painter));
        // The score runs through 0 to 99 and starts again, so it differs from the one before at
        // each call and stays below the bars' maximum of 100. Setting an equal value might leave
        // the bars nothing to do.
        Measurement.Print($"a value that {pieces} bars follow", () => match.Set("score", _score = (_score + 1) % 100));
        Frame.Reset();
        Paint();
    }

    /// <summary>Measures drawing a full menu page in a real window. Needs a screen, such as Xvfb.</summary>
    private static void Paint()
    {
        // Only on Linux does a missing DISPLAY mean that there is no screen; other systems go on
        // without the variable.
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux())
        {
            Console.WriteLine("  painting skipped: no screen");
            return;
        }
        Resources.Open(ContentFolder.path, typeof(Game.Tweening).Assembly);
        using var window = new Window("Skirmora");
        Scenes.Load("PiecesBoard");
        for (int i = 0; i < 3; i++)
            window.RunFrame(1 / 60.0);
        var canvases = new List<Canvas>();
        Scenes.FindAll(canvases);
        var painter = (CanvasPainter)window.graphics.painter!;
        // The painter's counter keeps growing, so the draws of one board are the difference before
        // and after it.
        int draws = painter.draws;
        DrawBoard();
        Console.WriteLine($"  the board of all pieces takes {painter.draws - draws} draws");
        Measurement.Print(
            "collecting it",
            () =>
            {
                // Forget stands where DrawBoard calls End: what the canvas handed over is dropped
                // instead of painted, and the next round begins anew.
                painter.Begin(1280, 720);
                canvases[0].Draw(painter);
                painter.Forget();
            }
        );
        Measurement.Print(
            "painting it",
            () =>
            {
                DrawBoard();
                // Waits until the graphics card is done. Without it, the time would cover little
                // more than handing over the commands.
                Gl.Finish();
            }
        );

        void DrawBoard()
        {
            painter.Begin(1280, 720);
            canvases[0].Draw(painter);
            painter.End();
        }
    }

    /// <summary>
    /// Accepts each call and does nothing, so that the time measured is that of the canvas walking
    /// its graphics.
    /// </summary>
    private sealed class NoPainter : IPainter
    {
        public IMeshModifier? modifier { get; set; }

        public void DrawImage(
            Sprite? sprite,
            in Matrix4x4 place,
            Rect rect,
            ImageMode mode,
            float fill,
            Color color,
            Material? material
        ) { }

        public void DrawText(TextRun run, in Matrix4x4 place, Vector2 step, float outline, Color color) { }

        public void PushClip(in Matrix4x4 place, Rect rect) { }

        public void PopClip() { }
    }
}
