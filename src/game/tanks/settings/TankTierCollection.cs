namespace Game;

/// <summary>The enabled tanks of one tier, sorted by rarity.</summary>
public sealed class TankTierCollection : IComparer<Settings.Tank>
{
    public readonly TankTier tier;
    public IReadOnlyList<Settings.Tank> tankList => _tanks;
    public int tanks => _tanks.Length;

    /// <summary>One per rarity, in ascending order.</summary>
    public TankRarityCollection[] rarityCollections => _rarityCollections;

    private readonly Settings.Tank[] _tanks;
    private readonly TankRarityCollection[] _rarityCollections;

    public TankTierCollection(IEnumerable<Settings.Tank> tanks, TankTier tier)
    {
        this.tier = tier;
        _tanks = [.. tanks.Where(tank => tank.tier == tier && !tank.disabled).Order(this)];
        _rarityCollections = Array.ConvertAll(Enum.GetValues<TankRarity>(), rarity => new TankRarityCollection(_tanks, rarity));
    }

    /// <summary>Null if the index is out of range.</summary>
    public Settings.Tank? this[int index] => index >= 0 && index < _tanks.Length ? _tanks[index] : null;

    public int Compare(Settings.Tank? left, Settings.Tank? right) => left!.rarity.CompareTo(right!.rarity);
}

/// <summary>The tanks of one tier and rarity.</summary>
public sealed class TankRarityCollection(IEnumerable<Settings.Tank> tanks, TankRarity rarity)
{
    public readonly TankRarity rarity = rarity;
    public int tanks => _tanks.Length;

    private readonly Settings.Tank[] _tanks = [.. tanks.Where(tank => tank.rarity == rarity)];

    public Settings.Tank this[int index] => _tanks[index];
}
