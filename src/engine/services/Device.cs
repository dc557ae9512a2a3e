namespace Engine;

/// <summary>Wishes to the machine that the game runs on; the window carries them out, a server ignores them.</summary>
public static class Device
{
    public static int frameRate { get; set; } = 60;
    public static bool cursorLocked { get; set; }
    /// <summary>The pointer stays free, but inside the window.</summary>
    public static bool cursorConfined { get; set; }
    public static bool fullScreen { get; set; }
    public static bool keepAwake { get; set; }
    public static event Action? onVibrate;

    public static void Vibrate() => onVibrate?.Invoke();
}
