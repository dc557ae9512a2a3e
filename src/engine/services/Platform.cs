namespace Engine;

/// <summary>The services of a window. All are null on a server and in most tests, so the game must not depend on them.</summary>
public static class Platform
{
    public static IGraphics? graphics { get; set; }
    public static ISoundOutput? sound { get; set; }
    public static ITextMetrics textMetrics { get; set; } = new PlainTextMetrics();
    public static IDesktop? desktop { get; set; }

    /// <summary>Puts a text on the clipboard.</summary>
    public static void CopyText(string text) => desktop?.CopyText(text);

    /// <summary>The text on the clipboard; empty without any.</summary>
    public static string PasteText() => desktop?.PasteText() ?? "";

    /// <summary>Opens a web page or a letter in the player's own program. Ignores any other kind of address.</summary>
    public static void OpenLink(string address)
    {
        if (
            Uri.TryCreate(address, UriKind.Absolute, out var link)
            && (link.Scheme == Uri.UriSchemeHttps || link.Scheme == Uri.UriSchemeMailto)
        )
            desktop?.OpenLink(link);
        else
            Log.Warning("Link Not Opened: " + address);
    }
}

/// <summary>What the game asks of the desktop around its window.</summary>
public interface IDesktop
{
    void CopyText(string text);
    string PasteText();

    /// <summary>Only for https and mailto.</summary>
    void OpenLink(Uri link);
}

/// <summary>Draws the active cameras and canvases once a frame, in the order of their depth.</summary>
public interface IGraphics
{
    void DrawFrame();

    /// <summary>Compiles the shaders of all materials, so that none is compiled in the middle of a fight.</summary>
    void PrepareShaders();

    /// <summary>
    /// Decodes a sprite's file in the background, so that its first frame takes no longer than others, or renders its portrait, which
    /// would otherwise be missing at first.
    /// </summary>
    void ReadAhead(Sprite sprite) { }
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
