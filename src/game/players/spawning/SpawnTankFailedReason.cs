namespace Game.TankPlayerComponents;

/// <summary>Why the server gave no tank.</summary>
public enum SpawnTankFailedReason
{
    None,
    TankNotOwned,
}
