using System.Numerics;

namespace Utilities.Input;

/// <summary>A virtual joystick that is moved with the mouse while one of its buttons is held.</summary>
public class JoystickInputConfigurationMouse : JoystickInputConfiguration
{
    public int[] mouseIndices = [];

    /// <summary>The mouse movement, used while the pointer is locked.</summary>
    public DeviceAxis mouseXAxis = null!;
    public DeviceAxis mouseYAxis = null!;
    public float defaultMouseSensitivity = 10;

    /// <summary>The key of the stored setting for the sensitivity.</summary>
    public string mouseSensitivityPlayerPreference = "MouseSensitivity";

    /// <summary>The position on the screen, in pixels of the reference resolution.</summary>
    public Vector2 defaultPosition;
    public JoystickScreenScale screenScale = new();

    public override InputPlatform platform => InputPlatform.PC;

    public override JoystickInput GetInput() => new JoystickInputMouse(this);
}

public sealed class JoystickInputMouse : JoystickInput
{
    private readonly JoystickInputConfigurationMouse _mouseConfiguration;
    private Vector2 _mousePosition;

    public JoystickInputMouse(JoystickInputConfigurationMouse configuration)
    {
        _mouseConfiguration = configuration;
        Initialize();
    }

    private protected override JoystickInputConfiguration configuration => _mouseConfiguration;
    public override Vector2 defaultCenter => _mouseConfiguration.defaultPosition * _mouseConfiguration.screenScale.GetScreenScale();
    public override float radius => _mouseConfiguration.joystickRadius * _mouseConfiguration.screenScale.GetScreenScale();

    private float sensitivity =>
        StoredSettings.GetFloat(_mouseConfiguration.mouseSensitivityPlayerPreference, _mouseConfiguration.defaultMouseSensitivity);

    public override void Update(TouchInput[] inputs)
    {
        if (!IsPressed())
        {
            if (input)
                Release();
            input = false;
            return;
        }
        var position = Device.cursorLocked
            ? _mousePosition + new Vector2(_mouseConfiguration.mouseXAxis.value, _mouseConfiguration.mouseYAxis.value) * sensitivity
            : Engine.Input.mousePosition;
        bool moved = !position.Approximately(_mousePosition);
        input = true; // so that the centre stays in place
        _mousePosition = position;
        UpdateVirtualJoystick(position);
        input = moved;
    }

    private bool IsPressed()
    {
        foreach (int button in _mouseConfiguration.mouseIndices)
            if (ValidateInputIndex(button) && Engine.Input.GetMouseButton(button))
                return true;
        return false;
    }
}
