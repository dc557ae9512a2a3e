namespace Game;

// What is in chests and capsules. Only the backend reads it, when it starts.

public sealed class ChestContents : Asset
{
    public Drops.Chest chest = null!;

    /// <summary>How likely it is among the chests of a match; 0 for those that come another way.</summary>
    public int matchWeight;
    public IntRange coins;
    public IntRange gems;

    /// <summary>Copies of a random tank of each rarity, in thousandths: 2500 are two copies and, half of the time, a third.</summary>
    public Dictionary<TankRarity, int> cards = [];
    public TankCopies[] tanks = [];
}

public sealed class TankCopies
{
    public Settings.Tank tank = null!;
    public int copies;
}

public sealed class CapsuleContents : Asset
{
    public Engram capsule = null!;

    /// <summary>How likely it is among the capsules of a match.</summary>
    public int matchWeight;

    /// <summary>How many of 100 hold coins. The others hold copies of one tank.</summary>
    public int coinPercent;
    public IntRange coins;
    public IntRange copies;
    public Dictionary<TankRarity, int> rarityWeights = [];
}
