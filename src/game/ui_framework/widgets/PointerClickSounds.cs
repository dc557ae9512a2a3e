/*
 * Gives a control its click and press sounds. On creation the component takes its own settings, or
 * else the shared default, and adds an AudioSource for each of the two clips that is present. The
 * pointer handlers then only restart these sources, so settings assigned after creation have no
 * effect.
 */
namespace Game.UI;

/// <summary>The click sounds of a control; either may be missing.</summary>
public sealed class PointerClickSoundsSettings : Asset
{
    private const string defaultPath = "DefaultPointerClickSoundsSettings";

    public AudioClip? clickSound;
    public AudioClip? downSound;

    private static PointerClickSoundsSettings? _defaultSettings;
    /// <summary>
    /// Set even when the load yields null, so a missing asset is looked up once and not at every
    /// access.
    /// </summary>
    private static bool _isLoaded;

    /// <summary>For all controls without settings of their own.</summary>
    public static PointerClickSoundsSettings? defaultSettings
    {
        get
        {
            if (!_isLoaded)
            {
                _defaultSettings = Resources.Load<PointerClickSoundsSettings>(defaultPath);
                _isLoaded = true;
            }
            return _defaultSettings;
        }
    }
}

/// <summary>Plays the click sounds of a control. A button that is not interactable stays silent.</summary>
public class PointerClickSounds : Component, IPointerClick, IPointerDown
{
    public PointerClickSoundsSettings? settings;

    private AudioSource? _clickSource;
    private AudioSource? _downSource;
    private Button? _button;

    protected override void OnCreate()
    {
        // Without settings both sources stay null, and Play does nothing.
        if ((settings ?? PointerClickSoundsSettings.defaultSettings) is not { } sounds)
            return;
        _clickSource = AddSource(sounds.clickSound);
        _downSource = AddSource(sounds.downSound);
        _button = GetComponent<Button>();
    }

    public void OnPointerClick(PointerEvent pointer) => Play(_clickSource);

    public void OnPointerDown(PointerEvent pointer) => Play(_downSource);

    private AudioSource? AddSource(AudioClip? clip)
    {
        if (clip == null)
            return null;
        var source = sceneObject.AddComponent<AudioSource>();
        source.clip = clip;
        source.loop = false;
        source.playOnCreate = false;
        // Zero makes the sound flat: its volume does not depend on where the control is.
        source.spatialBlend = 0;
        return source;
    }

    private void Play(AudioSource? source)
    {
        // A control without a Button has no state to check and plays regardless.
        if (source == null || (_button != null && !(_button.interactable && _button.enabled)))
            return;
        source.Stop();
        source.Play();
    }
}
