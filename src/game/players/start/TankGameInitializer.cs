namespace Game;

/// <summary>
/// Prepares a match: the screens for whoever plays here, and the lists that live as long as the match. It leads a client
/// whose server is gone back to the menu.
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
        TankBuff.LoadTankBuffs();
    }

    protected override void OnRemove()
    {
        NetworkTransportManager.onClientDisconnected -= OnClientDisconnected;
        Avatar.Tank.UnloadTankAvatars();
        TankBuff.UnloadTankBuffs();
    }

    /// <summary>For a control on the screen.</summary>
    public void QuitToMenu() => MenuVariableUpdater.LoadMenu();

    private static void OnClientDisconnected(string? error)
    {
        ClientErrorLogger.error = error;
        MenuVariableUpdater.LoadMenu();
    }
}
