namespace Utilities.Input;

/// <summary>Lets fingers touch what the camera beside it sees.</summary>
public sealed class InputCamera : Component, IComparable
{
    /// <summary>The layers of what may be touched, a bit each.</summary>
    public int collisionLayers = -1;

    /// <summary>Takes every touch, whether it meets anything or not.</summary>
    public bool catchAllInputs;

    /// <summary>The highest one is asked first.</summary>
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
