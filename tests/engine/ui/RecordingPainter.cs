using System.Numerics;

namespace Tests.OfUi;

public sealed record Painted(string letters, Vector2 start, float size, Color color);

/// <summary>Records what a canvas draws.</summary>
public sealed class RecordingPainter : IPainter
{
    public IMeshModifier? modifier { get; set; }
    public readonly List<Painted> texts = [];
    public readonly List<(Sprite? sprite, Rect rect, ImageMode mode, Color color)> images = [];
    public readonly List<string> clips = [];

    public void DrawImage(Sprite? sprite, in Matrix4x4 place, Rect rect, ImageMode mode, float fill, Color color, Material? material) =>
        images.Add((sprite, rect, mode, color));

    public void DrawText(TextRun run, in Matrix4x4 place, Vector2 step, float outline, Color color) =>
        texts.Add(new(run.letters.ToString(), run.start + step, run.style.size, color));

    public void PushClip(in Matrix4x4 place, Rect rect) => clips.Add("push");

    public void PopClip() => clips.Add("pop");
}
