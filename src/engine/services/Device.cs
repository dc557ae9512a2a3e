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

    /// <summary>Set once the program is to end; its main loop ends with the frame.</summary>
    public static int? exitCode { get; private set; }
    public static event Action? onVibrate;

    /// <summary>Tells this device from all others. Each profile has its own, so that several players can share a machine.</summary>
    public static string id
    {
        get
        {
            if (!StoredSettings.Has(idKey))
                StoredSettings.Set(idKey, Guid.NewGuid().ToString("N"));
            return StoredSettings.GetString(idKey);
        }
    }

    private const string idKey = "DeviceId";

    public static void Quit(int exitCode = 0) => Device.exitCode ??= exitCode;

    public static void Vibrate() => onVibrate?.Invoke();
}
