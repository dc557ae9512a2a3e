namespace Utilities.Input;

/// <summary>Makes the objects that the camera on this object sees touchable.</summary>
public sealed class InputCamera : Component, IComparable
{
    /// <summary>The mask of the layers that can be touched.</summary>
    public int collisionLayers = -1;

    /// <summary>Handles every touch, even if it hits nothing.</summary>
    public bool catchAllInputs;

    /// <summary>Cameras with a higher depth are tried first.</summary>
    public int depth;
    public InputSettings settings = new();

    public Camera attachedCamera { get; private set; } = null!;
    public bool inputEnabled => isActive;

    protected override void OnStart()
    {
        attachedCamera = GetComponent<Camera>()!;
        InputManager.current.OrNull()?.AddCamera(this);
    }

    protected override void OnRemove() => InputManager.current.OrNull()?.RemoveCamera(this);

    public int CompareTo(object? other)
    {
        if (other is not InputCamera camera || camera == null)
            return -1;
        int order = camera.depth.CompareTo(depth);
        return order != 0 ? order : string.Compare(sceneObject.name, camera.sceneObject.name, StringComparison.CurrentCulture);
    }
}
