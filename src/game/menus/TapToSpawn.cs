using Utilities.Input;

namespace Game;

/// <summary>Until there is a menu for it: a tap on the floor brings the player's tank there, as soon as the player may have one.</summary>
public sealed class TapToSpawn : Component
{
    private const string standardTank = "Tank_StandardShield";

    protected override void OnUpdate()
    {
        if (TankPlayerController.localPlayerController is not { } controller || controller == null || controller.tank != null) return;
        controller.player.tankSettings ??= Settings.Tank.selectedSettings ?? Settings.Tank.sortedTanks[standardTank];
        if (!Input.GetMouseButtonDown(0) || !InputBase.ValidateInputIndex(0) || controller.cameraFollowCamera is not { } camera) return;
        if (FloorPoint.Find(camera, Input.mousePosition) is { } place) controller.player.SpawnTank(place.X, place.Y);
    }
}
