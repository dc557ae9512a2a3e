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

/// <summary>Makes sources heard.</summary>
public interface ISoundOutput
{
    /// <summary>From the beginning, after so many seconds.</summary>
    void Play(AudioSource source, float delay);
    void Stop(AudioSource source);

    /// <summary>The source disappeared while it played: a click may still ring out.</summary>
    void FadeOut(AudioSource source);

    /// <summary>Once a frame, when everything is in its place.</summary>
    void Update();
}
