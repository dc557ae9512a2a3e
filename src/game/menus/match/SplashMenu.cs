namespace Game;

/// <summary>Covers the start of a match until the server has accepted the tank that was selected in the menu.</summary>
public sealed class SplashMenu : Component
{
    private readonly LocalPlayerFollower _follower = new();
    private TankPlayer? _player; // while the server has not answered

    protected override void OnCreate()
    {
        _follower.onControllerAdded = OnControllerAdded;
        _follower.Begin();
    }

    protected override void OnRemove()
    {
        _follower.End();
        StopWaiting();
    }

    private void OnControllerAdded(TankPlayerController controller)
    {
        var chosen = Settings.Tank.selectedSettings ?? Settings.Tank.firstTank;
        if (chosen == null || controller.player.tankSettings == chosen)
        {
            Hide();
            return;
        }
        _player = controller.player;
        _player.onTankSettingsChanged += OnSelectedTankSettingsChanged;
        _player.tankSettings = chosen;
    }

    private void OnSelectedTankSettingsChanged()
    {
        StopWaiting();
        Hide();
    }

    private void StopWaiting()
    {
        if (_player is { } player)
            player.onTankSettingsChanged -= OnSelectedTankSettingsChanged;
        _player = null;
    }

    private void Hide()
    {
        sceneObject.SetActive(false);
        LoadingScreen.Hide();
    }
}
