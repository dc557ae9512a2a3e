namespace Game;

/// <summary>
/// Everything of a match that lives as long as its replicated world, in the one order in which it is made and moves.
/// It stands on the world's own object, after the world.
/// </summary>
[CallOrder(start: -19, update: -69)]
public sealed class MatchWorld : Component
{
    // Each kind of object gets its number on the wire here, so the order is the same on all peers.
    protected override void OnStart()
    {
        EffectsManager.CreateInstance();
        SpawnPoint.OnNetworkWorldCreated();
        TankPlayerController.OnNetworkWorldCreated();
        TankPlayerTeam.OnNetworkWorldCreated();
        TankPlayer.OnNetworkWorldCreated();
        TankComponents.Tank.OnNetworkWorldCreated();
        PlayerTank.OnNetworkWorldCreated();
        Projectile.OnNetworkWorldCreated();
    }

    protected override void OnUpdate()
    {
        Projectile.UpdateProjectiles();
        TankComponents.Tank.UpdateTanks();
        TankPlayer.UpdatePlayers();
    }

    protected override void OnRemove()
    {
        SpawnPoint.OnNetworkWorldDestroyed();
        TankPlayerController.OnNetworkWorldDestroyed();
        TankPlayer.OnNetworkWorldDestroyed();
        TankPlayerTeam.OnNetworkWorldDestroyed();
        TankComponents.Tank.OnNetworkWorldDestroyed();
        PlayerTank.OnNetworkWorldDestroyed();
        Projectile.OnNetworkWorldDestroyed();
    }
}
