using System.Numerics;
using Utilities.Input;

namespace Game;

/// <summary>A free camera for watching a match, moved by a joystick. Needs a camera on the same object.</summary>
public sealed class TankGameServerViewer : Component
{
    /// <summary>Units a second.</summary>
    public float moveSpeed;

    /// <summary>The name of an input. An unknown one leaves the camera still.</summary>
    public string moveJoystick = "";

    private const float heightShare = 0.8f;

    /// <summary>Moves so far away that the whole depth of the arena is in front of the camera.</summary>
    protected override void OnCreate() => transform.position = new(0, 0, -heightShare * GetComponent<Camera>()!.farPlane);

    protected override void OnUpdate()
    {
        if (InputManager.current is { } input && input.joystickInputs.TryGetValue(moveJoystick, out var joystick))
            transform.position += new Vector3(joystick.axis, 0) * (moveSpeed * Time.deltaTime);
    }
}
