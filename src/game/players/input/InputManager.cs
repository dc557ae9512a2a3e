namespace Utilities.Input;

/// <summary>Reads touches, mouse, keyboard and gamepad into the game's named inputs, before anything else updates.</summary>
[CallOrder(update: -100)]
public sealed class InputManager : Component
{
    public const string defaultInputManagerName = "DefaultInputManager";
    public const int maxInputs = 6;

    private const int usualCameraCount = 5;

    /// <summary>For touches that no camera handled.</summary>
    public InputSettings settings = new();

    /// <summary>Keeps the object when its scene is unloaded.</summary>
    public bool persistent;

    /// <summary>Null outside of a match.</summary>
    public static InputManager? current { get; private set; }

    /// <summary>Only inputs configured for this platform are created.</summary>
    public static InputPlatform inputPlatform { get; internal set; } = InputPlatform.PC;

    /// <summary>The touch slots, one for each finger.</summary>
    public TouchInput[] inputs { get; } = [.. Enumerable.Range(0, maxInputs).Select(static index => new TouchInput(index))];
    public Dictionary<string, AxisInput> axisInputs { get; } = [];
    public Dictionary<string, ButtonInput> buttonInputs { get; } = [];
    public Dictionary<string, JoystickInput> joystickInputs { get; } = [];
    public List<InputCamera> cameras { get; } = new(usualCameraCount);

    /// <summary>In pixels per inch.</summary>
    public float screenDPI => Engine.Input.dpi;

    private readonly List<InputBase> _baseInputs = [];

    /// <summary>For a scene without a manager. The game's scenes have one.</summary>
    public static void CreateDefaultInputManager()
    {
        if (current != null)
            Log.Warning("Input manager already exists, not creating default");
        else if (Resources.Load<InputManager>(defaultInputManagerName) is { } template)
            SceneObject.Copy(template);
    }

    protected override void OnCreate()
    {
        if (current != null)
        {
            Log.Warning("Multiple input managers in scene! Destroying one");
            SceneObject.Destroy(sceneObject);
            return;
        }
        current = this;
        if (persistent)
            Scenes.Keep(sceneObject);
        CreateInputs();
    }

    protected override void OnRemove()
    {
        if (ReferenceEquals(current, this))
            current = null;
    }

    private void CreateInputs()
    {
        if (InputConfiguration.LoadDefaultConfiguration() is not { } configuration)
        {
            Log.Error("No Inputs Are Configured: " + InputConfiguration.defaultInputConfigurationName);
            return;
        }
        foreach (var axis in configuration.axes)
            if (axis.platform == inputPlatform)
                Add(axisInputs, axis.name, axis.GetInput());
        foreach (var button in configuration.buttons)
            if (button.platform == inputPlatform)
                Add(buttonInputs, button.name, button.GetInput());
        foreach (var joystick in configuration.joysticks)
            if (joystick.platform == inputPlatform)
                Add(joystickInputs, joystick.name, joystick.GetInput());
    }

    private void Add<T>(Dictionary<string, T> named, string name, T input)
        where T : InputBase
    {
        if (named.TryAdd(name, input))
            _baseInputs.Add(input);
        else
            Log.Error("Two Inputs Have The Same Name: " + name);
    }

    public void AddCamera(InputCamera camera)
    {
        cameras.Add(camera);
        cameras.Sort();
    }

    public void RemoveCamera(InputCamera camera) => cameras.Remove(camera);

    protected override void OnUpdate()
    {
        AssignTouchIndices();
        foreach (var input in inputs)
            input.Update(cameras);
        foreach (var input in _baseInputs)
            input.Update(inputs);
    }

    /// <summary>Assigns fingers to touch slots. A finger keeps its slot until it is lifted; a new one takes the first free slot.</summary>
    private void AssignTouchIndices()
    {
        var touches = Engine.Input.touches;
        for (int i = 0; i < touches.Count; i++)
            FindSlot(touches[i])?.Bind(touches[i].fingerId, i);
    }

    private TouchInput? FindSlot(Touch touch)
    {
        foreach (var input in inputs)
            if (input.fingerId == touch.fingerId)
                return input;
        if (touch.isOver)
            return null; // it was lifted before a slot became free
        foreach (var input in inputs)
            if (input.fingerId < 0)
                return input;
        return null;
    }
}
