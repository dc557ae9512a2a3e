namespace Engine;

/// <summary>What a window brings. All of it is missing on a server and in most tests, and nothing may depend on it.</summary>
public static class Platform
{
    public static IGraphics? graphics { get; set; }
    public static ISoundOutput? sound { get; set; }
    public static ITextMetrics textMetrics { get; set; } = new PlainTextMetrics();
}

/// <summary>Draws the active cameras and canvases once a frame, in the order of their depth.</summary>
public interface IGraphics
{
    void DrawFrame();
}

/// <summary>Makes the playing sources heard.</summary>
public interface ISoundOutput
{
    void Update();
}
