/*
 * Holds what the player can buy and tells listeners when it changes. RefreshCurrencyStores asks
 * the backend for the coin, gem, subscription and starter pack stores, and each answer fills a
 * list and a dictionary by id. Three other sources then complete the same items: the purchasing
 * service with its products, the inventory with the packs already bought, and the player data with
 * the waits of free packs. These may come before or after the items, so what they bring is also
 * applied when items are built. The tank store has a course of its own, with an expiry, a retry
 * after failures and one request at a time.
 */
using BackendPlatform;
using BackendPlatform.Client;
using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;
using Social;

namespace Game;

/// <summary>What the player can buy: coins, gems, subscriptions, starter packs, and the changing offers of the tank store.</summary>
public sealed class Store
{
    /// <summary>Seconds until the tank store is asked for again after a failure.</summary>
    private const double retryDelay = 30;

    public event Action? onCoinStoreItemsRefreshed;
    public event Action? onGemStoreItemsRefreshed;
    public event Action? onTankStoreItemsRefreshed;
    public event Action? onSubscriptionsRefreshed;
    public event Action? onStarterPacksRefreshed;

    // Each purchase raises its begin event, and then one of the other two.
    public event Action? onBeginPurchaseStoreItemTank;
    public event Action? onPurchaseStoreItemTankFailed;
    public event Action<StoreItemTank>? onPurchaseStoreItemTank;
    public event Action? onBeginPurchaseStoreItemCurrency;
    public event Action? onPurchaseStoreItemCurrencyFailed;
    public event Action<StoreItemCurrency>? onPurchaseStoreItemCurrency;
    public event Action? onBeginPurchaseStoreItemStarterPack;
    public event Action? onPurchaseStoreItemStarterPackFailed;
    public event Action<StoreItemStarterPack>? onPurchaseStoreItemStarterPack;

    public List<StoreItemCurrency> coinStoreItems { get; } = [];
    public List<StoreItemCurrency> gemStoreItems { get; } = [];
    public List<StoreItemTank> tankStoreItems { get; } = [];
    public List<StoreItemSubscription> subscriptions { get; } = [];
    /// <summary>
    /// Holds only tiers that have at least one pack, so look a tier up with TryGetValue.
    /// </summary>
    public Dictionary<TankTier, List<StoreItemStarterPack>> starterPacks { get; } = [];

    // The same items, by the name of their settings, which is their id in the backend.
    public Dictionary<string, StoreItemCurrency> organizedCurrencies { get; } = [];
    public Dictionary<string, StoreItemSubscription> organizedSubscriptions { get; } = [];
    public Dictionary<string, StoreItemStarterPack> organizedStarterPacks { get; } = [];

    public bool gemStoreItemsLoaded { get; private set; }
    public bool subscriptionsLoaded { get; private set; }
    public bool starterPacksLoaded { get; private set; }

    /// <summary>When the offers of the tank store change, in UTC.</summary>
    public DateTime tankStoreExpirationTime { get; private set; }
    /// <summary>
    /// Negative once the offers have expired and new ones have not come yet.
    /// </summary>
    public TimeSpan tankStoreExpirationCountdown => tankStoreExpirationTime - UtcClock.now;

    /// <summary>
    /// Kept apart from the packs, so that packs which load after the inventory are marked as well,
    /// in ReadStarterPack.
    /// </summary>
    private readonly HashSet<string> _purchasedStarterPacks = [];

    /// <summary>When free packs come back, by their names.</summary>
    private Dictionary<string, long> _packWaits = [];
    /// <summary>
    /// True while a request is open. The answer clears it, whether good or bad, and so does Reset.
    /// </summary>
    private bool _refreshingTankStore;

    /// <summary>When to ask for the tank store after a failure; 0 without one.</summary>
    private double _tankStoreRetryTime;

    // The stores of the backend.

    /// <summary>Stores that do not change are asked for only until they have come once.</summary>
    public void RefreshCurrencyStores()
    {
        if (!SocialUser.localUser.loggedIn)
            return;
        // The coin store has no loaded flag and is asked for on each call.
        GetStoreItems(StoreSettings.coinStore, OnCoinStoreItemsRefreshed);
        if (!gemStoreItemsLoaded)
            GetStoreItems(StoreSettings.gemStore, OnGemStoreItemsRefreshed);
        if (!subscriptionsLoaded)
            GetStoreItems(StoreSettings.subscriptions, OnSubscriptionsRefreshed);
        if (!starterPacksLoaded)
            GetStoreItems(StoreSettings.starterPacks, OnStarterPacksRefreshed);
    }

    /// <summary>Marks the starter packs that the player has bought.</summary>
    public void OnInventoryRefreshed(List<InventoryItem> items)
    {
        // Emptied first, so that a pack which is no longer in the inventory loses its mark.
        _purchasedStarterPacks.Clear();
        foreach (var item in items)
            if (StarterPackSettings.Contains(item.itemId))
                _purchasedStarterPacks.Add(item.itemId);
        foreach (var (name, pack) in organizedStarterPacks)
            pack.RefreshPurchased(_purchasedStarterPacks.Contains(name));
        Events.Raise(onStarterPacksRefreshed);
    }

    /// <summary>Notes which free packs the player has taken, and when they come back.</summary>
    public void RefreshPackWaits(IReadOnlyDictionary<string, string> playerData)
    {
        // Replaces the former waits as a whole, and nothing readable means no waits. A pack that
        // has dropped out of the data therefore loses its wait in the loop below.
        _packWaits = BackendClientAPI.DeserializeObject<Dictionary<string, long>>(playerData.GetValueOrDefault("PackWaits")) ?? [];
        foreach (var (name, pack) in organizedCurrencies)
            pack.returnTime = GetReturnTime(name);
    }

    /// <summary>
    /// A pack without a wait counts as 0 milliseconds, the earliest time here, rather than as an
    /// error.
    /// </summary>
    private DateTime GetReturnTime(string pack) => BackendTime.FromMilliseconds(_packWaits.GetValueOrDefault(pack));

    /// <summary>The purchasing service knows the prices now.</summary>
    public void OnStoreLoaded(IReadOnlyList<Product> products)
    {
        // A product belongs to one of three kinds, which its id does not tell, so each dictionary
        // is tried. Ids that have not been loaded are passed over.
        foreach (var product in products)
        {
            organizedCurrencies.GetValueOrDefault(product.id)?.RefreshIAPProduct(product);
            organizedSubscriptions.GetValueOrDefault(product.id)?.RefreshIAPProduct(product);
            organizedStarterPacks.GetValueOrDefault(product.id)?.RefreshIAPProduct(product);
        }
        Events.Raise(onGemStoreItemsRefreshed);
        Events.Raise(onSubscriptionsRefreshed);
        Events.Raise(onStarterPacksRefreshed);
    }

    private static void GetStoreItems(string storeId, Action<GetStoreItemsResult> onResult) =>
        BackendClientAPI.GetStoreItems(storeId, SocialUser.localUser.UntilReset(onResult));

    private void OnCoinStoreItemsRefreshed(GetStoreItemsResult result)
    {
        RefreshStoreItemCurrencies(coinStoreItems, result);
        // Raised after an error too, when the list is unchanged, so listeners cannot take it as a
        // sign of new items.
        Events.Raise(onCoinStoreItemsRefreshed);
    }

    private void OnGemStoreItemsRefreshed(GetStoreItemsResult result)
    {
        // Stays false after an error, so that the next RefreshCurrencyStores asks again.
        gemStoreItemsLoaded = !result.error;
        RefreshStoreItemCurrencies(gemStoreItems, result);
        Events.Raise(onGemStoreItemsRefreshed);
    }

    /// <summary>Leaves the list as it was after an error.</summary>
    private void RefreshStoreItemCurrencies(List<StoreItemCurrency> list, GetStoreItemsResult result)
    {
        if (result.error)
            return;
        list.Clear();
        foreach (var item in result.items ?? [])
        {
            // An item without settings is left out, and FindSettings has logged it; the rest of
            // the store still loads.
            if (FindSettings<StoreItemCurrencySettings>(item) is not { } settings)
                continue;
            var (currencyType, cost) = ReadPrice(item.virtualCurrencyPrices);
            // An item without custom data or without this entry gets 0.
            int amount = ReadCustomData(item)?.GetValueOrDefault("Amount") ?? 0;
            var currency = new StoreItemCurrency(settings, amount, currencyType, cost) { returnTime = GetReturnTime(settings.name) };
            // The item is built anew at each refresh, so the product that its predecessor had is
            // carried over; otherwise it would lose its price until the purchasing service reports
            // again. This has to happen before the dictionary entry is replaced below.
            currency.RefreshIAPProduct(organizedCurrencies.GetValueOrDefault(settings.name)?.product);
            list.Add(currency);
            organizedCurrencies[settings.name] = currency;
        }
    }

    private void OnSubscriptionsRefreshed(GetStoreItemsResult result)
    {
        if (result.error)
            return;
        // Set only after the check for an error, so a failed request is repeated by the next
        // RefreshCurrencyStores.
        subscriptionsLoaded = true;
        subscriptions.Clear();
        foreach (var item in result.items ?? [])
        {
            if (FindSettings<StoreItemSubscriptionSettings>(item) is not { } settings)
                continue;
            var subscription = new StoreItemSubscription(settings);
            subscriptions.Add(subscription);
            organizedSubscriptions[settings.name] = subscription;
        }
        Events.Raise(onSubscriptionsRefreshed);
    }

    private void OnStarterPacksRefreshed(GetStoreItemsResult result)
    {
        if (result.error)
            return;
        starterPacksLoaded = true;
        starterPacks.Clear();
        foreach (var item in result.items ?? [])
            if (ReadStarterPack(item) is { } pack)
            {
                // The first pack of a tier creates its list; later ones join it in the order of
                // the backend.
                if (!starterPacks.TryGetValue(pack.tier, out var packsOfTier))
                    starterPacks.Add(pack.tier, packsOfTier = []);
                packsOfTier.Add(pack);
                organizedStarterPacks[pack.settings.name] = pack;
            }
        Events.Raise(onStarterPacksRefreshed);
    }

    /// <summary>
    /// Null for an item without a tier or without settings, which the caller then skips. A missing
    /// tier is passed over without a warning, while missing settings are logged.
    /// </summary>
    private StoreItemStarterPack? ReadStarterPack(GetStoreItemsResultItem item)
    {
        if (ReadCustomData(item) is not { } data || !data.TryGetValue("Tier", out int tier))
            return null;
        if (FindSettings<StarterPackSettings>(item) is not { } settings)
            return null;
        // The array has one number for each name of TankRarity, in the order of the enum's values,
        // with 0 for a rarity that the data does not mention. Code that reads it relies on this
        // order. Coins and gems are 0 in the same way.
        return new(
            settings,
            (TankTier)tier,
            Array.ConvertAll(Enum.GetNames<TankRarity>(), rarity => data.GetValueOrDefault(rarity)),
            data.GetValueOrDefault(Currency.coins),
            data.GetValueOrDefault(Currency.gems),
            _purchasedStarterPacks.Contains(item.itemId)
        );
    }

    /// <summary>
    /// The first currency found wins, in the order real money, coins, gems, even if an item has
    /// several prices. 500 coins and 20 gems give a cost of 500 coins. An item with none of them
    /// comes out as 0 gems.
    /// </summary>
    private static (StoreItemCurrencyType type, int cost) ReadPrice(Dictionary<string, uint> prices)
    {
        if (prices.TryGetValue(Currency.realMoney, out uint money))
            return (StoreItemCurrencyType.RealMoney, (int)money);
        if (prices.TryGetValue(Currency.coins, out uint coins))
            return (StoreItemCurrencyType.Coins, (int)coins);
        return (StoreItemCurrencyType.Gems, (int)prices.GetValueOrDefault(Currency.gems));
    }

    /// <summary>
    /// Custom data is a flat JSON object of whole numbers. The result can be null, which means an
    /// amount of 0 for a currency and no pack at all for a starter pack.
    /// </summary>
    private static Dictionary<string, int>? ReadCustomData(GetStoreItemsResultItem item) =>
        BackendClientAPI.DeserializeObject<Dictionary<string, int>>(item.customData?.GetText());

    /// <summary>
    /// Looks up settings by the item's id in the backend, which is why the names of settings must
    /// match those ids.
    /// </summary>
    private static T? FindSettings<T>(GetStoreItemsResultItem item)
        where T : StoreItemSettings<T>
    {
        var settings = StoreItemSettings<T>.Get(item.itemId);
        if (settings == null)
            Log.Warning("Store Item Without Settings: " + item.itemId);
        return settings;
    }

    // The tank store.

    public void RefreshTankStore()
    {
        // Calls during an open request are dropped, not queued; RefreshTankStoreWhenDue relies on
        // this, as it may call each frame until the answer comes.
        if (!SocialUser.localUser.loggedIn || _refreshingTankStore)
            return;
        _refreshingTankStore = true;
        BackendClientAPI.GetTankStore(SocialUser.localUser.UntilReset<GetTankStoreResult>(OnTankStoreItemsRefreshed));
    }

    /// <summary>Asks for new offers when the old ones expire, and some time after a failure. Called each frame.</summary>
    public void RefreshTankStoreWhenDue()
    {
        // After a failure only the retry time counts: one at 100 seconds makes the store due at
        // 130, whether or not the old offers have expired. Otherwise the expiry decides, and only
        // if there are offers, so the first request must come from a direct call of
        // RefreshTankStore.
        bool isDue =
            _tankStoreRetryTime > 0
                ? Time.unscaledTime >= _tankStoreRetryTime
                : tankStoreItems.Count > 0 && tankStoreExpirationTime < UtcClock.now;
        if (isDue)
            RefreshTankStore();
    }

    /// <summary>Replaces the offers, but not the time when they expire.</summary>
    public void RefreshTankStore(TankStore store)
    {
        // The offers are new objects each time. A StoreItemTank that was fetched before is no
        // longer in the list and does not follow later changes.
        tankStoreItems.Clear();
        foreach (var offer in store.tanks)
            tankStoreItems.Add(new(offer.tank, offer.count, offer.currencyType, offer.cost, offer.available));
    }

    /// <summary>The player has bought an offer, even when the answer lacks those that are left.</summary>
    public void OnTankStoreItemPurchased(PurchaseFromTankStoreResult result)
    {
        // The answer brought the offers as they are after the purchase, so no further request is
        // needed.
        if (result.store is { } store)
        {
            RefreshTankStore(store);
            return;
        }
        // Marks the offer at once, so that it does not look available until the request below is
        // answered. An index out of range marks nothing.
        if (GetTankOffer(result.tankStoreItemIndex) is { } bought)
            bought.available = false;
        RefreshTankStore();
    }

    /// <summary>Null if the index is out of range.</summary>
    internal StoreItemTank? GetTankOffer(int index) => index >= 0 && index < tankStoreItems.Count ? tankStoreItems[index] : null;

    private void OnTankStoreItemsRefreshed(GetTankStoreResult result)
    {
        // Cleared before the result is examined, because a failure must leave the way open for the
        // retry.
        _refreshingTankStore = false;
        if (result.error || result.store is not { } store)
        {
            // The old offers stay in the list meanwhile, and no event is raised.
            _tankStoreRetryTime = Time.unscaledTime + retryDelay;
            return;
        }
        // Hands the decision in RefreshTankStoreWhenDue back to the expiry.
        _tankStoreRetryTime = 0;
        RefreshTankStore(store);
        // Set before the event, so that listeners read a countdown that fits the new offers.
        tankStoreExpirationTime = store.expiration;
        Events.Raise(onTankStoreItemsRefreshed);
    }

    /// <summary>The account was left, with its offers and open requests.</summary>
    internal void Reset()
    {
        // An empty list also keeps the former expiry from making the store due. The other stores
        // and their loaded flags stay as they are.
        tankStoreItems.Clear();
        // Otherwise a request of the former account that is never answered would block the tank
        // store for the next one.
        _refreshingTankStore = false;
        _tankStoreRetryTime = 0;
    }

    // The course of a purchase, which the player's collection carries out.

    internal void BeginTankPurchase() => Events.Raise(onBeginPurchaseStoreItemTank);

    internal void FailTankPurchase() => Events.Raise(onPurchaseStoreItemTankFailed);

    internal void FinishTankPurchase(StoreItemTank bought)
    {
        // Listeners learn of the changed offers before they learn of the purchase, so a view that
        // reacts to the second event already shows the first.
        Events.Raise(onTankStoreItemsRefreshed);
        Events.Raise(onPurchaseStoreItemTank, bought);
    }

    internal void BeginCurrencyPurchase() => Events.Raise(onBeginPurchaseStoreItemCurrency);

    internal void FailCurrencyPurchase() => Events.Raise(onPurchaseStoreItemCurrencyFailed);

    /// <summary>
    /// Only announces the purchase; the lists and their refresh events are not touched here.
    /// </summary>
    internal void FinishCurrencyPurchase(StoreItemCurrency bought) => Events.Raise(onPurchaseStoreItemCurrency, bought);

    internal void BeginStarterPackPurchase() => Events.Raise(onBeginPurchaseStoreItemStarterPack);

    internal void FailStarterPackPurchase() => Events.Raise(onPurchaseStoreItemStarterPackFailed);

    /// <summary>
    /// Does not mark the pack as bought. That happens in OnInventoryRefreshed, once the inventory
    /// contains it.
    /// </summary>
    internal void FinishStarterPackPurchase(StoreItemStarterPack bought) => Events.Raise(onPurchaseStoreItemStarterPack, bought);
}
