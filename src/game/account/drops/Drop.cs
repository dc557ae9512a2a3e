namespace Game;

/// <summary>A type of reward that players win in matches and open in the menu. Each drop also has a tier.</summary>
public abstract class Drop<T> : Asset, ILocalizedObject
    where T : Drop<T>
{
    public Sprite? icon;
    public string displayName = "";
    public string description = "";

    /// <summary>Flies to the player's tank when he wins the drop in a match.</summary>
    public InGameDrop? inGameDrop;

    /// <summary>From the start of its timer.</summary>
    public float hoursToUnlock;

    /// <summary>Whether its contents depend on a tier, which the backend then adds to its name.</summary>
    public abstract bool tiered { get; }

    public string localizedDisplayName => TermKeys.Translate(displayNameKey, displayName);
    public string localizedDescription => TermKeys.Translate(descriptionKey, description);

    private static Statics? _statics;
    private static Statics statics => _statics ??= new();

    private string displayNameKey => name + "_DisplayName";
    private string descriptionKey => name + "_Description";

    static Drop() => Resources.onOpened += static () => _statics = null;

    /// <summary>By the backend's name for it, which includes the tier of a tiered drop. Null if no drop has the name.</summary>
    public static T? Get(string key) => Get(key, out _);

    public static T? Get(string key, out TankTier tier)
    {
        var info = statics.dropInfo.GetValueOrDefault(key);
        tier = info.tier;
        return info.drop;
    }

    public static void Write(BitWriter writer, T drop, TankTier tier)
    {
        int index = Array.IndexOf(statics.drops, drop);
        writer.Write((int)tier, tierBits, writeSign: false);
        writer.Write(index >= 0 ? index : statics.drops.Length, indexBits, writeSign: false);
    }

    /// <summary>Null if the index or the tier is out of range.</summary>
    public static T? Read(BitReader reader, out TankTier tier)
    {
        int tierRead = reader.ReadInt(tierBits, readSign: false);
        int index = reader.ReadInt(indexBits, readSign: false);
        bool valid = tierRead < statics.tiers && index < statics.drops.Length;
        tier = valid ? (TankTier)tierRead : TankTier.Tier0;
        return valid ? statics.drops[index] : null;
    }

    public virtual void LogTerms(IDictionary<string, string> terms)
    {
        AddTermKey(terms, displayNameKey, displayName);
        if (description != "")
            AddTermKey(terms, descriptionKey, description);
    }

    protected void AddTermKey(IDictionary<string, string> terms, string key, string text) => TermKeys.AddTermKey(this, terms, key, text);

    private static int tierBits => BitUtilities.GetBitsForValue(statics.tiers);
    private static int indexBits => BitUtilities.GetBitsForValue(statics.drops.Length);

    /// <summary>A drop by its key in the backend.</summary>
    private readonly record struct DropInfo(T drop, TankTier tier);

    /// <summary>All drops of this type, loaded on first use. Messages refer to them by index.</summary>
    private sealed class Statics
    {
        public readonly T[] drops = [.. Resources.LoadAll<T>()];
        public readonly Dictionary<string, DropInfo> dropInfo = [];
        public readonly int tiers = Enum.GetValues<TankTier>().Length;

        public Statics()
        {
            foreach (var drop in drops)
                if (drop.tiered)
                    foreach (var tier in Enum.GetValues<TankTier>())
                        dropInfo.Add($"{drop.name}_{tier}", new(drop, tier));
                else
                    dropInfo.Add(drop.name, new(drop, TankTier.Tier0));
        }
    }
}
