namespace Game;

/// <summary>Covers the beginning of a match until the server knows with which tank the player plays.</summary>
public sealed class SplashMenu : Component
{
    private TankPlayer? _player;

    protected override void OnCreate() => TankPlayer.onPlayerAdded += OnPlayerAdded;

    protected override void OnRemove()
    {
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        if (_player != null) _player.onTankSettingsChanged -= Hide;
    }

    private void OnPlayerAdded(TankPlayer player)
    {
        if (_player != null || !player.id.localOwner) return;   // the first one is the user
        _player = player;
        player.onTankSettingsChanged += Hide;
        player.tankSettings = Settings.Tank.selectedSettings ?? TankPlayer.GetRandomStandardTank();
    }

    private void Hide() => sceneObject.SetActive(false);
}
