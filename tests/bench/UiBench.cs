/*
 * Times an interface of 600 copied pieces in three steps: a frame while nothing moves, a draw
 * call, and a frame with 2000 tweens running. The draw goes to NoPainter, whose empty methods
 * leave only the cost of walking the canvas and preparing the calls. The tweens start after the
 * first two measurements so that those see a still screen.
 */
using System.Numerics;
using Engine;
using Game;

namespace Bench;

/// <summary>An interface in which everything moves at once, and a screen that is drawn to nobody.</summary>
internal static class UiBench
{
    private const int tweens = 2000, pieces = 600;
    private const double frame = 1 / 60.0;

    private const string sheet = """
        template Screen
          + Canvas
        template Piece sizeDelta=(100, 20)
          + Image corner=4
          Words anchorMin=(0, 0) anchorMax=(1, 1) sizeDelta=(0, 0)
            + Text text="12 of 20 stars" fontSize=14
        """;

    public static void Run()
    {
        var content = new Content(new([typeof(Component).Assembly, typeof(Tweening).Assembly]), [new SheetFile("bench.sheet", sheet)]);
        var screen = SceneObject.Copy(content.Load<Canvas>("Screen")!);
        var piece = content.Load<Image>("Piece")!;
        // Lays the pieces out in 12 columns and 50 rows: piece 13 is in column 1 of row 1, at
        // (-490, -326).
        for (int i = 0; i < pieces; i++)
            SceneObject.Copy(piece, screen.transform).rectTransform.anchoredPosition = new(i % 12 * 100 - 590, i / 12 * 14 - 340);
        var painter = new NoPainter();
        // Each piece carries two graphics, its Image and the Text on its child Words, hence 1200
        // in all.
        Measurement.Print($"frame with {pieces * 2} standing graphics", () => Frame.Run(frame));
        Measurement.Print("drawing them, without a window", () => screen.Draw(painter));

        for (int i = 0; i < tweens; i++)
        {
            // The modulo spreads 2000 tweens over 600 Words children, so the first 200 get four
            // tweens and the others three. Durations run from 1 to 7, which keeps them from
            // turning round all at the same time.
            var target = screen.transform.GetChild(i % pieces).GetChild(0);
            Tweening.LocalPositionTo(target, 1 + i % 7, new Vector3(i % 50, 10, 0), 0, TweenEasing.Cubic.EaseOut).SetLoopType(Tweening.LoopType.PingPong, 0);
        }
        Measurement.Print($"frame with {tweens} tweens", () => Frame.Run(frame));
    }

    private sealed class NoPainter : IPainter
    {
        public void DrawImage(Sprite? sprite, in Matrix4x4 place, Rect rect, ImageMode mode, float fill, Color color, Material? material) { }
        public void DrawText(TextRun run, in Matrix4x4 place, Vector2 step, float outline, Color color) { }
        public void DrawMesh(ReadOnlySpan<Vector2> vertices, ReadOnlySpan<Color32> colors, ReadOnlySpan<int> triangles, in Matrix4x4 place, Color color) { }
        public void PushClip(in Matrix4x4 place, Rect rect) { }
        public void PopClip() { }
    }
}
