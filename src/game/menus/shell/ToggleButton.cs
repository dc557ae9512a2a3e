namespace Game;

/// <summary>A button that toggles a setting, and shows its state.</summary>
public abstract class ToggleButton : Button, ILocalizedObject
{
    public Text displayText = null!;

    /// <summary>The name of the setting, shown before its state.</summary>
    public LocalizedString baseDisplayText = new();
    public LocalizedString onDisplayText = new();
    public LocalizedString offDisplayText = new();

    protected abstract bool on { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        RefreshDisplayText();
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        on = !on;
        Log.Info($"{GetType().Name}: {on}");
        RefreshDisplayText();
        base.OnPointerClick(pointer);
    }

    public void RefreshDisplayText()
    {
        displayText.text = $"{baseDisplayText.text} [{(on ? onDisplayText : offDisplayText).text}]";
        if (GetComponent<UI.SwitchLook>() is { } look)
            look.isOn = on;
    }
}

public sealed class HighFPSToggleButton : ToggleButton
{
    protected override bool on
    {
        get => UserSettings.highFPS;
        set => UserSettings.highFPS = value;
    }
}

public sealed class MusicToggleButton : ToggleButton
{
    protected override bool on
    {
        get => UserSettings.music;
        set => UserSettings.music = value;
    }
}

public sealed class ShowJoysticksToggleButton : ToggleButton
{
    protected override bool on
    {
        get => UserSettings.showJoysticks;
        set => UserSettings.showJoysticks = value;
    }
}

public sealed class SoundToggleButton : ToggleButton
{
    protected override bool on
    {
        get => UserSettings.sound;
        set => UserSettings.sound = value;
    }
}
