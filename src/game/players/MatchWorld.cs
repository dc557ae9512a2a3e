namespace Game;

/// <summary>
/// Creates, updates and clears everything that lives as long as the match, in one fixed order. It must follow the
/// <see cref="NetworkWorld"/> on the same object.
/// </summary>
[CallOrder(start: -19, update: -69)]
public sealed class MatchWorld : Component
{
    // The factories get their indices on the wire here, so this order must be the same on all peers.
    protected override void OnStart()
    {
        EffectsManager.CreateInstance();
        ObjectiveIndicator<TankObjectiveIndicator>.OnNetworkWorldCreated();
        ObjectiveIndicator<ControlPointObjectiveIndicator>.OnNetworkWorldCreated();
        SpawnPoint.OnNetworkWorldCreated();
        TankPlayerController.OnNetworkWorldCreated();
        TankPlayerTeam.OnNetworkWorldCreated();
        TankPlayer.OnNetworkWorldCreated();
        ConveyorBelt.OnNetworkWorldCreated();
        PressureSwitch.OnNetworkWorldCreated();
        BuffVolume.OnNetworkWorldCreated();
        DamageVolume.OnNetworkWorldCreated();
        TankComponents.Tank.OnNetworkWorldCreated();
        PlayerTank.OnNetworkWorldCreated();
        Projectile.OnNetworkWorldCreated();
        Platform.graphics?.PrepareShaders();
    }

    protected override void OnUpdate()
    {
        Projectile.UpdateProjectiles();
        TankComponents.Tank.UpdateTanks();
        ConveyorBelt.UpdateConveyorBelts();
        PressureSwitch.UpdatePressureSwitches();
        BuffVolume.UpdateBuffVolumes();
        DamageVolume.UpdateDamageVolumes();
        TankPlayer.UpdatePlayers();
    }

    protected override void OnRemove()
    {
        ObjectiveIndicator<TankObjectiveIndicator>.OnNetworkWorldDestroyed();
        ObjectiveIndicator<ControlPointObjectiveIndicator>.OnNetworkWorldDestroyed();
        SpawnPoint.OnNetworkWorldDestroyed();
        TankPlayerController.OnNetworkWorldDestroyed();
        TankPlayer.OnNetworkWorldDestroyed();
        ConveyorBelt.OnNetworkWorldDestroyed();
        PressureSwitch.OnNetworkWorldDestroyed();
        BuffVolume.OnNetworkWorldDestroyed();
        DamageVolume.OnNetworkWorldDestroyed();
        TankPlayerTeam.OnNetworkWorldDestroyed();
        TankComponents.Tank.OnNetworkWorldDestroyed();
        PlayerTank.OnNetworkWorldDestroyed();
        Projectile.OnNetworkWorldDestroyed();
    }
}
