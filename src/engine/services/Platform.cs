namespace Engine;

/// <summary>The services of a window. All are null on a server and in most tests, so the game must not depend on them.</summary>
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

/// <summary>Plays audio sources.</summary>
public interface ISoundOutput
{
    /// <summary>Plays from the beginning, after a delay in seconds.</summary>
    void Play(AudioSource source, float delay);
    void Stop(AudioSource source);

    /// <summary>The source was hidden or destroyed while it played: a short sound may still play to its end.</summary>
    void FadeOut(AudioSource source);

    /// <summary>Once a frame, after all objects have moved.</summary>
    void Update();
}
