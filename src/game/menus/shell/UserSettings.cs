namespace Game;

/// <summary>The settings that the player has switched on or off, stored on the device.</summary>
public static class UserSettings
{
    public const string highFPSKey = "HighFPS";

    private const string musicKey = "Music";
    private const string soundKey = "Sound";
    private const string showJoysticksKey = "ShowJoysticks";
    private const int highFPSDefaultValue = 0;
    private const int highFrameRate = 60;
    private const int lowFrameRate = 30;

    public static event Action<bool>? onMusicChanged;
    public static event Action<bool>? onSoundChanged;
    public static event Action<bool>? onShowJoysticksChanged;
    public static event Action<bool>? onHighFPSChanged;

    /// <summary>Applied by the menu, through onMusicChanged.</summary>
    public static bool music
    {
        get => Get(musicKey);
        set => Set(musicKey, value, onMusicChanged);
    }

    public static bool sound
    {
        get => Get(soundKey);
        set
        {
            ApplySound(value);
            Set(soundKey, value, onSoundChanged);
        }
    }

    /// <summary>Applied by the HUD, through onShowJoysticksChanged.</summary>
    public static bool showJoysticks
    {
        get => Get(showJoysticksKey);
        set => Set(showJoysticksKey, value, onShowJoysticksChanged);
    }

    public static bool highFPS
    {
        get => Get(highFPSKey, highFPSDefaultValue);
        set
        {
            ApplyFrameRate(value);
            Set(highFPSKey, value, onHighFPSChanged, highFPSDefaultValue);
        }
    }

    public static void Initialize()
    {
        ApplySound(sound);
        ApplyFrameRate(highFPS);
    }

    private static void ApplySound(bool on) => AudioListener.volume = on ? 1 : 0;

    private static void ApplyFrameRate(bool high) => Device.frameRate = high ? highFrameRate : lowFrameRate;

    private static bool Get(string key, int standard = 1) => StoredSettings.GetInt(key, standard) != 0;

    private static void Set(string key, bool value, Action<bool>? onChanged, int standard = 1)
    {
        if (Get(key, standard) == value)
            return;
        StoredSettings.Set(key, value ? 1 : 0);
        Events.Raise(onChanged, value);
    }
}
