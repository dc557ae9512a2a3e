/*
 * Sells for real money through the purchasing service. CreateIAPStore listens to three refresh
 * events of the store and builds the one IAPStore, which registers the products and becomes the
 * service's listener. The purchase methods all end in PurchaseProduct, which starts the dialogue
 * with the player. The service answers through OnPurchaseFailed or ProcessPurchase; the latter
 * sends the receipt to the backend, and OnGranted confirms the purchase and closes it in the
 * store.
 */
using BackendPlatform.Client;

namespace Game;

// What the player buys from the purchasing service.
public static partial class SocialUserTankUpgradeProgressCollection
{
    /// <summary>
    /// OnSocialUserReset leaves it in place, so the service is not initialized again for the next
    /// login.
    /// </summary>
    private static IAPStore? _iapStore;

    public static void PurchaseGemStoreItem(int index)
    {
        if (index >= 0 && index < store.gemStoreItems.Count)
            PurchaseProduct(store.gemStoreItems[index].product);
    }

    public static void PurchaseSubscription(int index)
    {
        if (index >= 0 && index < store.subscriptions.Count)
            PurchaseProduct(store.subscriptions[index].product);
    }

    /// <param name="index">Among the packs of the player's tier</param>
    public static void PurchaseStarterPack(int index)
    {
        // A tier without packs has no entry, and the purchase is then ignored just like an index
        // out of range.
        if (!store.starterPacks.TryGetValue(currentTier, out var packs) || index < 0 || index >= packs.Count)
            return;
        if (!packs[index].purchased)
            PurchaseProduct(packs[index].product);
    }

    private static void PurchaseProduct(Product? product)
    {
        // Does nothing while the service is not ready or the item has no product. makingPurchase
        // then stays untouched, as no callback would come to clear it.
        if (product == null || _iapStore?.storeController is not { } controller)
            return;
        // Set before the call, so that a failure reported during InitiatePurchase is not
        // overwritten by a late true.
        makingPurchase = true;
        controller.InitiatePurchase(product.id);
    }

    /// <summary>Starts the purchasing service as soon as all that it sells is known.</summary>
    private static void CreateIAPStore()
    {
        // The three lists may arrive in any order; the event that completes them creates the
        // store, and the null check stops later refreshes from creating a second one.
        if (_iapStore == null && store.gemStoreItemsLoaded && store.subscriptionsLoaded && store.starterPacksLoaded)
            _iapStore = new();
    }

    /// <summary>Hears from the purchasing service, and brings what was paid for.</summary>
    private sealed class IAPStore : IPurchasingListener
    {
        /// <summary>Null until the service is ready.</summary>
        public IStoreController? storeController { get; private set; }

        public IAPStore() => PurchasingService.current.Initialize(ListProducts(), this);

        public void OnInitialized(IStoreController controller)
        {
            storeController = controller;
            store.OnStoreLoaded(controller.products);
        }

        /// <summary>Without a controller nothing is available.</summary>
        public void OnInitializeFailed(string reason) => Log.Info("Purchasing Service Not Started: " + reason);

        /// <summary>
        /// Only the flag needs clearing: the store's own purchase state begins in ProcessPurchase,
        /// which has not run for a failed payment.
        /// </summary>
        public void OnPurchaseFailed(Product? product, string reason) => makingPurchase = false;

        /// <summary>
        /// The player is done with the service here, so makingPurchase ends before the backend
        /// answers. For consumables the store's purchase state covers the wait that follows.
        /// </summary>
        public void ProcessPurchase(Product product, string receipt)
        {
            if (product.type == ProductType.Consumable)
                BeginPurchase(product);
            makingPurchase = false;
            BackendClientAPI.FinishPurchase(receipt, user.UntilReset<bool>(granted => OnGranted(product, granted)));
        }

        private void OnGranted(Product product, bool granted)
        {
            // Confirmed only once the backend has granted it. Subscriptions are confirmed as well,
            // but stop below because BeginPurchase never ran for them.
            if (granted)
                storeController?.ConfirmPendingPurchase(product);
            if (product.type != ProductType.Consumable)
                return;
            user.RefreshInventory(); // brings all that was bought, also when only the answer was lost
            EndPurchase(product, granted);
        }

        /// <summary>
        /// Any consumable whose id is not among the currencies is taken for a starter pack.
        /// EndPurchase has to split them the same way, or the wrong purchase would be ended.
        /// </summary>
        private static void BeginPurchase(Product product)
        {
            if (store.organizedCurrencies.ContainsKey(product.id))
                store.BeginCurrencyPurchase();
            else
                store.BeginStarterPackPurchase();
        }

        /// <summary>
        /// The last branch takes starter packs that were not granted and also granted ones whose id
        /// is unknown, so a begun purchase is ended in each case.
        /// </summary>
        private static void EndPurchase(Product product, bool granted)
        {
            if (store.organizedCurrencies.TryGetValue(product.id, out var currency))
            {
                if (granted)
                    store.FinishCurrencyPurchase(currency);
                else
                    store.FailCurrencyPurchase();
            }
            else if (granted && store.organizedStarterPacks.TryGetValue(product.id, out var pack))
                store.FinishStarterPackPurchase(pack);
            else
                store.FailStarterPackPurchase();
        }

        /// <summary>
        /// The names of the settings serve as product ids, and EndPurchase looks them up again by
        /// product.id. Coin store items are listed only if they cost real money; those for coins or
        /// gems are bought from the backend directly.
        /// </summary>
        private static List<(string id, ProductType type)> ListProducts()
        {
            var products = new List<(string, ProductType)>();
            foreach (var item in store.gemStoreItems)
                products.Add((item.currencySettings.name, ProductType.Consumable));
            foreach (var subscription in store.subscriptions)
                products.Add((subscription.subscriptionSettings.name, ProductType.Subscription));
            foreach (var pack in store.starterPacks.Values.SelectMany(static packs => packs))
                products.Add((pack.settings.name, ProductType.Consumable));
            foreach (var item in store.coinStoreItems)
                if (item.currencyType == StoreItemCurrencyType.RealMoney)
                    products.Add((item.currencySettings.name, ProductType.Consumable));
            return products;
        }
    }
}
