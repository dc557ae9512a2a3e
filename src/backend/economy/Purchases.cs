/*
 * Hands out products with a real-money price in two steps. Start checks the product and stores a
 * receipt with a random code on the account; Finish finds the receipt by that code, repeats the
 * checks and lets Grant give what the product's store stands for. The account holds all the state:
 * receipts, the ends of waits in packWaits, and the owned items that block a second purchase.
 */
namespace Backend;

/// <summary>
/// Products that cost no virtual currency: gem packs, subscriptions and starter packs. A purchase is opened with a receipt, and
/// the receipt brings the product once, however often it is handed in.
/// </summary>
internal sealed class Purchases(Catalogue catalogue, Rewards rewards, Clock clock)
{
    private const int receiptBits = 128;
    private const int maxReceipts = 20;
    private const long subscriptionTime = 30 * Clock.day;

    public Result<StartPurchaseAnswer> Start(Account account, StartPurchaseRequest request)
    {
        if (FindProduct(request.productId, out var store) is not { } product)
            return Refusal.Because(PlayerMessages.unknownPack);
        // A wait is no refusal: the answer carries the seconds left and no receipt. The cast keeps
        // fractions, so 1,500 milliseconds become 1.5.
        if (GetWait(account, product) is > 0 and var wait)
            return new StartPurchaseAnswer { waitSeconds = (double)wait / Clock.second };
        if (FindObstacle(account, store, product) is { } obstacle)
            return Refusal.Because(obstacle);
        var receipt = new Receipt { code = Secrets.Make(receiptBits), productId = product.name };
        account.receipts.Add(receipt);
        // The 21st receipt pushes out the oldest, granted or not. Finish no longer knows that one
        // afterwards.
        if (account.receipts.Count > maxReceipts)
            account.receipts.RemoveAt(0);
        return new StartPurchaseAnswer { receipt = receipt.code };
    }

    public Result<Nothing> Finish(Account account, FinishPurchaseRequest request)
    {
        var receipt = account.receipts.Find(receipt => receipt.code == request.receipt);
        if (receipt == null || FindProduct(receipt.productId, out var store) is not { } product)
            return Refusal.Because("The purchase is not known.");
        // This has to come before the checks below. The grant itself starts the wait or adds the
        // item, so a repeated call would otherwise be refused instead of confirmed.
        if (receipt.granted)
            return new Nothing();
        // Checked again because a player can open two receipts for one pack before finishing
        // either. The first to finish starts the wait, which stops the second.
        if (GetWait(account, product) > 0)
            return Refusal.Because("You took this pack a while ago. It comes back later.");
        if (FindObstacle(account, store, product) is { } obstacle)
            return Refusal.Because(obstacle);
        receipt.granted = true;
        Grant(account, store, product);
        return new Nothing();
    }

    /// <summary>After which a pack that costs nothing can be taken again.</summary>
    public static long GetWaitTime(CatalogueProduct pack) => Clock.ToMilliseconds(pack.customData.GetValueOrDefault("WaitHours"));

    /// <summary>
    /// Finds only products with a real-money price. The store matters as much as the product, since
    /// it decides the obstacles and what is granted; if several stores list the name, the first one
    /// found counts.
    /// </summary>
    private CatalogueProduct? FindProduct(string name, out string store)
    {
        foreach (var (id, products) in catalogue.stores)
        foreach (var product in products)
            if (product.name == name && product.prices.ContainsKey(Currency.realMoney))
            {
                store = id;
                return product;
            }
        store = "";
        return null;
    }

    /// <summary>
    /// Milliseconds left, never negative. A pack that was never taken has no entry, which reads as
    /// 0 and so as a wait long over.
    /// </summary>
    private long GetWait(Account account, CatalogueProduct product)
    {
        long end = account.packWaits.GetValueOrDefault(product.name);
        return clock.HasCome(end) ? 0 : end - clock.now;
    }

    /// <summary>Why the player cannot have it, in words for the player.</summary>
    private string? FindObstacle(Account account, string store, CatalogueProduct product)
    {
        // An expired subscription is no obstacle, but a starter pack once owned always is. A
        // starter pack without a "Tier" reads as -1, which is no player's tier, so it is refused.
        var owned = account.FindItem(product.name);
        return store switch
        {
            StoreSettings.subscriptions when owned != null && owned.IsValid(clock) => PlayerMessages.subscribed,
            StoreSettings.starterPacks when owned != null => PlayerMessages.packOwned,
            StoreSettings.starterPacks when product.customData.GetValueOrDefault("Tier", -1) != (int)rewards.GetTier(account) =>
                PlayerMessages.packOfAnotherTier,
            _ => null,
        };
    }

    private void Grant(Account account, string store, CatalogueProduct product)
    {
        switch (store)
        {
            case StoreSettings.coinStore:
                account.AddCoins(product.customData.GetValueOrDefault("Amount"));
                BeginWait(account, product);
                break;
            case StoreSettings.gemStore:
                account.AddGems(product.customData.GetValueOrDefault("Amount"));
                BeginWait(account, product);
                break;
            case StoreSettings.subscriptions:
                // The expired subscription goes first, so that a later FindItem by this name meets
                // the new one and not the old.
                account.items.RemoveAll(item => item.itemId == product.name);
                rewards.AddItem(account, product.name).expires = clock.now + subscriptionTime;
                break;
            case StoreSettings.starterPacks:
                account.AddCoins(product.customData.GetValueOrDefault(Currency.coins));
                account.AddGems(product.customData.GetValueOrDefault(Currency.gems));
                // Each tank of exactly the player's tier gets the full number for its rarity. With
                // two such tanks of a rarity set to 10, the player receives 10 copies of both.
                foreach (var tank in catalogue.tanks.Values)
                    if (
                        tank.tier == rewards.GetTier(account)
                        && product.customData.GetValueOrDefault(tank.rarity.ToString()) is > 0 and var copies
                    )
                        rewards.GiveTank(account, tank.name, copies);
                rewards.AddItem(account, product.name); // stays for ever, so that the pack comes only once
                break;
        }
    }

    /// <summary>
    /// Without "WaitHours" the wait ends at the moment it begins, so the pack can be taken again at
    /// once.
    /// </summary>
    private void BeginWait(Account account, CatalogueProduct product) => account.packWaits[product.name] = clock.now + GetWaitTime(product);
}
