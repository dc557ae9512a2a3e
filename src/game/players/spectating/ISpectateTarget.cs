namespace Game;

/// <summary>Something that a player without a tank can look at, and near which that player can spawn.</summary>
public interface ISpectateTarget
{
    /// <summary>Null while there is nothing to see.</summary>
    Transform? transform { get; }
    bool IsValidSpawnPointForPlayer(TankPlayer player);
}
