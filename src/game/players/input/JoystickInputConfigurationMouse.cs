namespace Utilities.Input;

/// <summary>How the mouse stands in for a stick.</summary>
public class JoystickInputConfigurationMouse : Asset
{
    /// <summary>The key under which the player's own choice is stored.</summary>
    public string mouseSensitivityPlayerPreference = "MouseSensitivity";
    public float defaultMouseSensitivity = 10;
}
