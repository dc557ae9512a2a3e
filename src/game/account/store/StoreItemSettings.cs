namespace Game;

// What the menus show of each product. The backend's stores name the assets, and hold the prices.

/// <summary>What all kinds of products share.</summary>
public abstract class StoreItemSettings<T> : Asset, ILocalizedObject
    where T : StoreItemSettings<T>
{
    public string displayName = "";
    public Sprite? image;

    /// <summary>The number of products of this kind.</summary>
    public static int settings => statics.all.Length;

    public string localizedDisplayName => TermKeys.Translate(displayNameKey, displayName);

    private static Statics? _statics;
    private static Statics statics => _statics ??= new();

    private string displayNameKey => name + "_DisplayName";

    static StoreItemSettings() => Resources.onOpened += static () => _statics = null;

    public static T Get(int index) => statics.all[index];

    /// <summary>Null if there is no product of this kind with the name.</summary>
    public static T? Get(string name) => statics.byName.GetValueOrDefault(name);

    public static bool Contains(string name) => statics.byName.ContainsKey(name);

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(this, terms, displayNameKey, displayName);

    private sealed class Statics
    {
        public readonly T[] all = [.. Resources.LoadAll<T>()];
        public readonly Dictionary<string, T> byName;

        public Statics() => byName = all.ToDictionary(static settings => settings.name);
    }
}

/// <summary>A pack of coins or gems.</summary>
public sealed class StoreItemCurrencySettings : StoreItemSettings<StoreItemCurrencySettings>;

public sealed class StoreItemSubscriptionSettings : StoreItemSettings<StoreItemSubscriptionSettings>;

/// <summary>Coins, gems and tanks that greet a player at a new tier.</summary>
public sealed class StarterPackSettings : StoreItemSettings<StarterPackSettings>
{
    /// <summary>Shown as the pack's picture.</summary>
    public Drops.Chest? chest;
}
