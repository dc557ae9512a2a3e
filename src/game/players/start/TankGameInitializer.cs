namespace Game;

/// <summary>
/// Prepares a match: loads the user interface, if there is a user, and the lists of tanks, abilities, buffs and control points.
/// On a client it returns to the menu when the connection is lost.
/// </summary>
[CallOrder(start: -30)]
public sealed class TankGameInitializer : Component
{
    private const int serverFrameRate = 30;

    protected override void OnCreate()
    {
        if (NetworkTransportManager.state != NetworkTransportManagerState.Server)
            Scenes.Load("UI", additive: true);
        else if (Platform.graphics == null)
            Device.frameRate = serverFrameRate;
        NetworkTransportManager.onClientDisconnected += OnClientDisconnected;
        Avatar.Tank.LoadTankAvatars();
        TankAbility.LoadTankAbilities();
        TankBuff.LoadTankBuffs();
        ControlPoint.OnTankGameManagerCreated();
    }

    protected override void OnStart() => ControlPoint.InitializeControlPoints();

    protected override void OnRemove()
    {
        NetworkTransportManager.onClientDisconnected -= OnClientDisconnected;
        Avatar.Tank.UnloadTankAvatars();
        TankAbility.UnloadTankAbilities();
        TankBuff.UnloadTankBuffs();
        ControlPoint.OnTankGameManagerDestroyed();
    }

    /// <summary>Called by a button on the screen.</summary>
    public void QuitToMenu() => MenuVariableUpdater.LoadMenu();

    private static void OnClientDisconnected(string? error)
    {
        if (Main.isRestarting)
            return;
        ClientErrorLogger.error = error;
        MenuVariableUpdater.LoadMenu();
    }
}
