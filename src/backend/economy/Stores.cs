/*
 * Lists the products of a store, sells packs of coins for coins or gems, and takes used copies
 * from a player's items. Products and prices come from the catalogue; balances and items are
 * changed directly on the account. Buy and Consume finish their checks before they change
 * anything, so a refusal leaves the account as it was.
 */
using System.Text.Json;

namespace Backend;

/// <summary>The stores' products, what is bought there with coins or gems, and what is used up.</summary>
internal sealed class Stores(Catalogue catalogue)
{
    public Result<StoreAnswer> List(StoreRequest request) =>
        catalogue.stores.GetValueOrDefault(request.storeId) is { } products
            ? new StoreAnswer { store = products.Select(Write).ToList() }
            : Refusal.Because("No Store Has This Id");

    /// <summary>Packs of coins. What costs no virtual currency is not bought here.</summary>
    public Result<PurchaseAnswer> Buy(Account account, PurchaseRequest request)
    {
        var product = catalogue.stores.GetValueOrDefault(request.storeId)?.FirstOrDefault(product => product.name == request.itemId);
        // The price sent must equal the one in the catalogue, so a player with an outdated price
        // is refused rather than charged differently. A currency that the product does not list
        // reads as uint.MaxValue instead of 0, so that a request for 0 does not match it.
        if (
            product == null
            || request.price < 0
            || product.prices.GetValueOrDefault(request.virtualCurrency, uint.MaxValue) != request.price
        )
            return Refusal.Because("The Store Has No Such Offer");
        switch (request.virtualCurrency)
        {
            case Currency.coins when account.coins >= request.price:
                account.coins -= request.price;
                break;
            case Currency.gems when account.gems >= request.price:
                account.gems -= request.price;
                break;
            // Reached when the balance is too low, and also for any currency other than coins and
            // gems.
            default:
                return Refusal.Because("Too Few Coins Or Gems");
        }
        account.AddCoins(product.customData.GetValueOrDefault("Amount"));
        // This item only describes the purchase in the answer. The coins are already on the
        // account, and no item is added there.
        var pack = new ServiceItem
        {
            itemId = product.name,
            itemInstanceId = Rewards.MakeInstanceId(),
            displayName = product.displayName,
            unitCurrency = request.virtualCurrency,
            unitPrice = (uint)request.price,
        };
        return new PurchaseAnswer { items = [pack] };
    }

    /// <summary>Takes copies of a tank away; with the last one goes the tank.</summary>
    public static Result<Nothing> Consume(Account account, ConsumeRequest request)
    {
        var item = account.items.Find(item => item.instanceId == request.itemInstanceId);
        // Counts of 0 or less are refused, since subtracting a negative one would add copies.
        if (item == null || request.consumeCount <= 0 || item.uses < request.consumeCount)
            return Refusal.Because("Too Few To Consume");
        item.uses -= request.consumeCount;
        if (item.uses == 0)
            account.items.Remove(item);
        return new Nothing();
    }

    /// <summary>
    /// A product without custom data gets null rather than an empty object.
    /// </summary>
    private static ServiceStoreItem Write(CatalogueProduct product) =>
        new()
        {
            itemId = product.name,
            customData = product.customData.Count > 0 ? JsonSerializer.SerializeToElement(product.customData) : null,
            virtualCurrencyPrices = new(product.prices),
        };
}
