/*
 * Mirrors the goods of the store into a global collection of variables, and turns purchase indexes
 * set there into purchases. Initialize connects both directions: refresh events of the Hub lead
 * through Refresh to a Write method for each entry, and the index variables are handled by the
 * purchase methods of the Hub. The static name classes are the shared vocabulary, with one set for
 * the collection itself and one for each kind of record in its lists.
 */
using UIDesigner;

namespace Game;

/// <summary>The variables of the asset StoreVariables that code uses.</summary>
public static class StoreVariables
{
    public static readonly VariableName<CustomObjectListVariable> tanks = new("tanks");
    public static readonly VariableName<CustomObjectListVariable> gemPackages = new("gemPackages");
    public static readonly VariableName<CustomObjectListVariable> coinPackages = new("coinPackages");
    public static readonly VariableName<CustomObjectListVariable> subscriptions = new("subscriptions");
    /// <summary>
    /// This and the other three indexes carry requests to buy. Each one is a position in the
    /// store's list of the same kind, so it only fits the goods as they were last written.
    /// </summary>
    public static readonly VariableName<IntVariable> purchasingTankIndex = new("purchasingTankIndex");
    public static readonly VariableName<IntVariable> purchasingGemPackageIndex = new("purchasingGemPackageIndex");
    public static readonly VariableName<IntVariable> purchasingCoinPackageIndex = new("purchasingCoinPackageIndex");
    public static readonly VariableName<IntVariable> purchasingSubscriptionIndex = new("purchasingSubscriptionIndex");
}

/// <summary>An entry of <see cref="StoreVariables.tanks"/>.</summary>
public static class TankOfferRecord
{
    public static readonly VariableName<IntVariable> count = new("count");
    public static readonly VariableName<SpriteVariable> icon = new("icon");
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<BoolVariable> purchased = new("purchased");
    /// <summary>
    /// A plain number whose currency is told by coins, unlike the price of a package, which is
    /// finished text.
    /// </summary>
    public static readonly VariableName<IntVariable> cost = new("cost");
    public static readonly VariableName<BoolVariable> coins = new("coins");
    /// <summary>
    /// The number of the TankRarity value, so renumbering that enum changes what a bound screen
    /// gets.
    /// </summary>
    public static readonly VariableName<IntVariable> rarity = new("rarity");
    public static readonly VariableName<IntVariable> ownedTanks = new("ownedTanks");
    /// <summary>
    /// Copies needed for the next upgrade, or 0 when there is no upgrade cost for the current
    /// progress.
    /// </summary>
    public static readonly VariableName<IntVariable> requiredTanks = new("requiredTanks");
}

/// <summary>An entry of the packages and subscriptions. A subscription only has the price.</summary>
public static class PackageRecord
{
    public static readonly VariableName<IntVariable> count = new("count");
    public static readonly VariableName<SpriteVariable> icon = new("icon");
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<StringVariable> price = new("price");
}

/// <summary>
/// Writes what the store sells into the StoreVariables, and buys what screens ask for there. No screen binds them yet: the page of the store
/// is a <see cref="UI.StoreList"/>.
/// </summary>
public static class StoreVariableUpdater
{
    /// <summary>
    /// Null until Initialize has found the collection. It also marks that the handlers are
    /// connected.
    /// </summary>
    private static GlobalVariableCollection? _storeVariables;

    public static void Initialize()
    {
        // A second call would subscribe each handler again and could buy twice for one request, so
        // it returns early. If the collection is missing, nothing is connected and the field stays
        // null, so a later call can still succeed.
        if (_storeVariables != null || GlobalVariableCollection.variableCollections[nameof(StoreVariables)] is not { } variables)
            return;
        // Set before the handlers are added, because Refresh writes nothing while it is null.
        _storeVariables = variables;
        Hub.store.onTankStoreItemsRefreshed += RefreshTanks;
        // A tank record mixes the offer with the player's progress, so a change of either one
        // rewrites the list.
        Hub.progressionCollection.onRefreshed += RefreshTanks;
        // The list is read from the store when the event comes, not now, so the handler still
        // works if the store replaces the list object.
        Hub.store.onGemStoreItemsRefreshed += static () => Refresh(StoreVariables.gemPackages, Hub.store.gemStoreItems, WritePackage);
        Hub.store.onCoinStoreItemsRefreshed += static () => Refresh(StoreVariables.coinPackages, Hub.store.coinStoreItems, WritePackage);
        Hub.store.onSubscriptionsRefreshed += static () =>
            Refresh(StoreVariables.subscriptions, Hub.store.subscriptions, WriteSubscription);
        // The value of the variable arrives as the index argument. The purchase starts without the
        // question that the cards of the store ask first.
        variables.Handle(StoreVariables.purchasingTankIndex, Hub.PurchaseTankStoreItem);
        variables.Handle(StoreVariables.purchasingGemPackageIndex, Hub.PurchaseGemStoreItem);
        variables.Handle(StoreVariables.purchasingCoinPackageIndex, Hub.PurchaseCoinStoreItem);
        variables.Handle(StoreVariables.purchasingSubscriptionIndex, Hub.PurchaseSubscription);
    }

    private static void RefreshTanks() => Refresh(StoreVariables.tanks, Hub.store.tankStoreItems, WriteTank);

    /// <summary>
    /// Shared by the four lists, which differ only in their goods and in the method that fills one
    /// record from one entry.
    /// </summary>
    private static void Refresh<T>(VariableName<CustomObjectListVariable> list, List<T> goods, Action<T, CustomObject> write) =>
        _storeVariables?.UpdateList(list, goods, write);

    /// <summary>Records are reused, so each variable is written.</summary>
    private static void WriteTank(StoreItemTank offer, CustomObject record)
    {
        var progress = Hub.progressionCollection[offer.tank];
        record.Set(TankOfferRecord.count, offer.count);
        record.Set(TankOfferRecord.icon, offer.tank.tankImage);
        record.Set(TankOfferRecord.name, offer.tank.displayName);
        record.Set(TankOfferRecord.purchased, !offer.available);
        record.Set(TankOfferRecord.cost, offer.cost);
        record.Set(TankOfferRecord.coins, offer.currencyType == StoreItemCurrencyType.Coins);
        record.Set(TankOfferRecord.rarity, (int)offer.tank.rarity);
        record.Set(TankOfferRecord.ownedTanks, progress.collectionCount);
        // Without a cost entry for this progress the lookup gives null, and 0 is written. A screen
        // that divides ownedTanks by this number has to handle that case first.
        record.Set(TankOfferRecord.requiredTanks, Hub.upgradeCostCollection[progress]?.tankCount ?? 0);
    }

    private static void WritePackage(StoreItemCurrency package, CustomObject record)
    {
        record.Set(PackageRecord.count, package.amount);
        record.Set(PackageRecord.icon, package.currencySettings.image);
        record.Set(PackageRecord.name, package.currencySettings.localizedDisplayName);
        // Already text, as a pack may cost real money or a currency of the game, and the record
        // has no variable to tell which.
        record.Set(PackageRecord.price, package.priceString);
    }

    private static void WriteSubscription(StoreItemSubscription subscription, CustomObject record) =>
        record.Set(PackageRecord.price, subscription.priceString);
}
