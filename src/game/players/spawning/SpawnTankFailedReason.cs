namespace Game.TankPlayerComponents;

/// <summary>Why the server refused to spawn a tank.</summary>
public enum SpawnTankFailedReason
{
    None,
    TankNotOwned,
}
