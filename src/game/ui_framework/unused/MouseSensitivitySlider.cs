using Utilities.Input;

namespace Game.UI;

/// <summary>Sets the mouse sensitivity. A tool for tuning, which destroys itself in the running game.</summary>
public class MouseSensitivitySlider : Slider
{
    public JoystickInputConfigurationMouse inputConfiguration = null!;

    public override float value
    {
        get => base.value;
        set
        {
            base.value = value;
            StoredSettings.Set(inputConfiguration.mouseSensitivityPlayerPreference, base.value);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.Destroy(sceneObject);
    }

    protected override void OnStart() =>
        value = StoredSettings.GetFloat(inputConfiguration.mouseSensitivityPlayerPreference, inputConfiguration.defaultMouseSensitivity);
}
