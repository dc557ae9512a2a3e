namespace Game;

/// <summary>
/// The latest age, the longest charge and the highest shot number at which any of these nodes still changes. No item uses it: each keeps
/// its own maxima.
/// </summary>
public sealed class TankSpawnedItemStats
{
    public float maxHoldTime { get; }
    public float maxTime { get; }
    public int maxShots { get; }

    public TankSpawnedItemStats(TankSpawnedItemNode[] nodes)
    {
        foreach (var node in nodes)
        {
            maxHoldTime = Math.Max(maxHoldTime, node.maxHoldTime);
            maxTime = Math.Max(maxTime, node.maxTime);
            maxShots = Math.Max(maxShots, node.maxShots);
        }
    }
}
