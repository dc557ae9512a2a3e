namespace Game;

/// <summary>What a player without a tank looks at, and next to which the next tank may appear.</summary>
public interface ISpectateTarget
{
    /// <summary>None while there is nothing to see.</summary>
    Transform? transform { get; }
    bool IsValidSpawnPointForPlayer(TankPlayer player);
}
