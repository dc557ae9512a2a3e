/*
 * Turns the loss of a destroyed tank into one analytics event with its position. While the
 * component exists, controllers that are added get a handler on their tank-removed event, and that
 * handler filters and sends.
 */
namespace Game;

/// <summary>Reports where the local player's tank was destroyed. Only on pure clients: a server has the reports of all.</summary>
public sealed class ClientAnalytics : Component
{
    private const string tankDestroyedEventName = "Tank_Destroyed";

    protected override void OnCreate()
    {
        TankPlayerController.onControllerAdded += OnControllerAdded;
        TankPlayerController.onControllerRemoved += OnControllerRemoved;
    }

    /// <summary>
    /// The handlers are static, so one left subscribed here would be added again by the next
    /// OnCreate and report each destruction twice.
    /// </summary>
    protected override void OnRemove()
    {
        TankPlayerController.onControllerAdded -= OnControllerAdded;
        TankPlayerController.onControllerRemoved -= OnControllerRemoved;
    }

    private static void OnControllerAdded(TankPlayerController controller) => controller.onTankRemoved += OnControllerRemoveTank;

    private static void OnControllerRemoved(TankPlayerController controller) => controller.onTankRemoved -= OnControllerRemoveTank;

    private static void OnControllerRemoveTank(PlayerTank tank)
    {
        // Removal alone is no destruction, so the flag is checked too.
        if (tank.id.localAuthority || !tank.wasDestroyed)
            return;
        var position = tank.localPosition;
        // A tank at (12, -3) is sent as x 12, y -3, z 0.
        var values = new Dictionary<string, object>
        {
            ["x"] = position.X,
            ["y"] = position.Y,
            ["z"] = 0f,
        };
        Engine.Analytics.Send(tankDestroyedEventName, values);
    }
}
