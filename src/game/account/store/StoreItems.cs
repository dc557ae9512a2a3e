using System.Globalization;

namespace Game;

// What the stores sell at the moment, with its price.

/// <summary>A pack of coins or gems.</summary>
/// <param name="amount">The coins or gems in it.</param>
/// <param name="currencyType">What it is paid with.</param>
public sealed class StoreItemCurrency(StoreItemCurrencySettings currencySettings, int amount, StoreItemCurrencyType currencyType, int cost)
{
    public StoreItemCurrencySettings currencySettings { get; } = currencySettings;
    public int amount { get; } = amount;
    public StoreItemCurrencyType currencyType { get; } = currencyType;
    public int cost { get; } = cost;
    public string priceString =>
        currencyType == StoreItemCurrencyType.RealMoney ? Product.GetPriceString(product) : cost.ToString(CultureInfo.InvariantCulture);
    public bool available => currencyType != StoreItemCurrencyType.RealMoney || product != null;

    /// <summary>When a free pack that the player took comes back, in UTC; in the past for all others.</summary>
    public DateTime returnTime { get; internal set; }

    /// <summary>Null until the purchasing service has loaded, and for items that cost coins or gems.</summary>
    public Product? product { get; private set; }

    public bool CanPurchase(int coins, int gems) =>
        currencyType switch
        {
            StoreItemCurrencyType.Gems => gems >= cost,
            StoreItemCurrencyType.Coins => coins >= cost,
            _ => product != null,
        };

    public void RefreshIAPProduct(Product? newProduct) => product = newProduct;
}

public sealed class StoreItemSubscription(StoreItemSubscriptionSettings subscriptionSettings)
{
    public StoreItemSubscriptionSettings subscriptionSettings { get; } = subscriptionSettings;

    /// <summary>Null until the purchasing service has loaded.</summary>
    public Product? product { get; private set; }
    public string priceString => Product.GetPriceString(product);
    public bool available => product != null;

    public void RefreshIAPProduct(Product? newProduct) => product = newProduct;
}

/// <summary>Coins, gems and copies of tanks, once for each player who reaches the tier.</summary>
/// <param name="rarityCounts">Copies of each tank of the tier, by rarity.</param>
public sealed class StoreItemStarterPack(
    StarterPackSettings settings,
    TankTier tier,
    int[] rarityCounts,
    int coins,
    int gems,
    bool purchased
)
{
    public StarterPackSettings settings { get; } = settings;
    public TankTier tier { get; } = tier;
    public int[] rarityCounts { get; } = rarityCounts;
    public int coins { get; } = coins;
    public int gems { get; } = gems;
    public bool purchased { get; private set; } = purchased;

    /// <summary>Null until the purchasing service has loaded.</summary>
    public Product? product { get; private set; }
    public string priceString => Product.GetPriceString(product);
    public bool available => product != null && !purchased;

    public int this[TankRarity rarity] => rarityCounts[(int)rarity];

    public void RefreshIAPProduct(Product? newProduct) => product = newProduct;

    public void RefreshPurchased(bool isPurchased) => purchased = isPurchased;
}

/// <summary>An offer of the tank store.</summary>
/// <param name="count">Copies of the tank.</param>
public sealed class StoreItemTank(Settings.Tank tank, int count, StoreItemCurrencyType currencyType, int cost, bool available)
{
    public Settings.Tank tank { get; } = tank;
    public int count { get; } = count;
    public StoreItemCurrencyType currencyType { get; } = currencyType;
    public int cost { get; } = cost;

    /// <summary>False once the player has bought it, or needs no more copies of the tank.</summary>
    public bool available
    {
        get => _isOnSale && Hub.upgradeCostCollection.NeedsCopies(Hub.progressionCollection[tank]);
        internal set => _isOnSale = value;
    }

    private bool _isOnSale = available;

    public bool CanPurchase(int coins, int gems) =>
        available
        && currencyType switch
        {
            StoreItemCurrencyType.Gems => gems >= cost,
            StoreItemCurrencyType.Coins => coins >= cost,
            _ => false,
        };
}
