using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Draws the overlay layer over the arena, from the position of the player's camera.</summary>
public sealed class PlayerHUDCamera : Component
{
    /// <summary>Draws at its own depth instead of right after the player's camera.</summary>
    public bool keepsDepth;

    private readonly LocalPlayerFollower _player = new();

    protected override void OnCreate()
    {
        _player.onControllerAdded = OnControllerAdded;
        _player.onControllerRemoved = _ => transform.SetParent(null);
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    private void OnControllerAdded(TankPlayerController controller)
    {
        if (controller.cameraFollowCamera is not { } followed)
            return;
        var camera = GetComponent<Camera>()!;
        float depth = keepsDepth ? camera.depth : followed.depth;
        camera.CopyFrom(followed);
        camera.depth = depth;
        camera.mask = Layers.Mask(Layers.overlay);
        camera.clear = CameraClear.Depth;
        followed.mask &= ~camera.mask; // or the layer is drawn twice
        transform.SetParent(controller.cameraTransform, keepWorld: false);
        transform.localPosition = default;
        transform.localRotation = Quaternion.Identity;
    }
}
