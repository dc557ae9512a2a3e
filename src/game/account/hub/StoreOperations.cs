/*
 * Buys coin store items and tank offers with the player's coins or gems, and passes items for real
 * money on to PurchaseProduct. The balance is compared locally first, and a shortage can raise an
 * event instead of sending a request. Otherwise the store is told that a purchase begins, the
 * backend is asked, and the private handler for the answer ends the purchase with the matching
 * Finish or Fail call.
 */
using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Game;

// What the player buys with coins or gems.
public static partial class SocialUserTankUpgradeProgressCollection
{
    public static void PurchaseCoinStoreItem(int index)
    {
        if (index < 0 || index >= store.coinStoreItems.Count)
            return;
        var item = store.coinStoreItems[index];
        switch (item.currencyType)
        {
            case StoreItemCurrencyType.RealMoney:
                PurchaseProduct(item.product);
                break;
            case StoreItemCurrencyType.Coins when progressionCollection.coins >= item.cost:
                PurchaseCoinStoreItem(item, Currency.coins);
                break;
            case StoreItemCurrencyType.Gems when progressionCollection.gems >= item.cost:
                PurchaseCoinStoreItem(item, Currency.gems);
                break;
            // Reached only when the guard above fails, so it has to stay below it: an item for 50
            // gems with 40 in hand ends here, with 50 it is bought.
            case StoreItemCurrencyType.Gems:
                Events.Raise(onGemPurchaseAttempted);
                break;
        }
    }

    private static void PurchaseCoinStoreItem(StoreItemCurrency item, string currency)
    {
        store.BeginCurrencyPurchase();
        BackendClientAPI.PurchaseItem(
            item.currencySettings.name,
            StoreSettings.coinStore,
            currency,
            item.cost,
            user.UntilReset<PurchaseItemResult>(OnCoinStoreItemPurchased)
        );
    }

    private static void OnCoinStoreItemPurchased(PurchaseItemResult result)
    {
        user.RefreshInventory(); // brings the new balances, also when only the answer was lost
        // An answer without an error still counts as failed if its item is not in the store, since
        // there is nothing to finish the purchase with.
        if (result.error || !store.organizedCurrencies.TryGetValue(result.itemId, out var item))
        {
            store.FailCurrencyPurchase();
            return;
        }
        store.FinishCurrencyPurchase(item);
    }

    public static void PurchaseTankStoreItem(int index)
    {
        // The backend may already have new offers behind these indices.
        if (store.tankStoreExpirationCountdown <= TimeSpan.Zero)
            return;
        // The callback keeps this offer, so FinishTankPurchase gets the one that the player chose,
        // even if the index holds another by then.
        if (store.GetTankOffer(index) is not { available: true } offer)
            return;
        if (offer.CanPurchase(progressionCollection.coins, progressionCollection.gems))
        {
            store.BeginTankPurchase();
            BackendClientAPI.PurchaseFromTankStore(
                index,
                user.UntilReset<PurchaseFromTankStoreResult>(result => OnTankStoreItemPurchased(result, offer))
            );
        }
        else if (offer.currencyType == StoreItemCurrencyType.Coins)
            Events.Raise(onCoinPurchaseAttempted);
        else if (offer.currencyType == StoreItemCurrencyType.Gems)
            Events.Raise(onGemPurchaseAttempted);
    }

    /// <summary>
    /// On success the tank is added to the collection before the store is updated and the purchase
    /// finished, so whatever reacts to the finish finds the tank counted.
    /// </summary>
    private static void OnTankStoreItemPurchased(PurchaseFromTankStoreResult result, StoreItemTank offer)
    {
        if (result.error)
        {
            user.RefreshInventory(); // only the answer may have been lost
            store.RefreshTankStore();
            store.FailTankPurchase();
            return;
        }
        progressionCollection.PurchaseTankStoreItem(result);
        store.OnTankStoreItemPurchased(result);
        store.FinishTankPurchase(offer);
    }
}
