using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A size of the picture in pixels, and how often a second it is drawn.</summary>
public readonly record struct Resolution(int width, int height, int refreshRate);

/// <summary>Requests to the machine, such as vibration and frame rate. The window carries them out, a server ignores them.</summary>
public static class Device
{
    public static int frameRate { get; set; } = 60;
    public static bool cursorLocked { get; set; }

    /// <summary>Confines the cursor to the window.</summary>
    public static bool cursorConfined { get; set; }
    public static bool fullScreen { get; set; }

    /// <summary>Keeps the screen from turning off.</summary>
    public static bool keepAwake { get; set; }

    /// <summary>The picture that a phone should draw. A desktop window keeps its own size.</summary>
    public static Resolution? wantedResolution { get; set; }

    /// <summary>Set to quit the program; the main loop ends after this frame.</summary>
    public static int? exitCode { get; private set; }

    /// <summary>For devices that can vibrate. The desktop window cannot.</summary>
    public static event Action? onVibrate;

    /// <summary>The kind of machine, without the name of its user or its own.</summary>
    public static string model => "Desktop " + RuntimeInformation.OSArchitecture;

    public static string operatingSystem => RuntimeInformation.OSDescription;

    private const string secretKey = "DeviceSecret";

    /// <summary>
    /// The id by which one backend knows this device. It tells nobody how another one knows it. Each profile has ids of its own, so that
    /// several players can share a machine.
    /// </summary>
    public static string GetId(string backend)
    {
        if (!StoredSettings.Has(secretKey))
            StoredSettings.Add(secretKey, Guid.NewGuid().ToString("N") + Guid.NewGuid().ToString("N"));
        return DerivedSecret.Make(StoredSettings.GetString(secretKey), backend);
    }

    public static void Quit(int exitCode = 0) => Device.exitCode ??= exitCode;

    public static void Vibrate() => onVibrate?.Invoke();
}
