namespace Game;

public enum ProductType
{
    Consumable,
    Subscription,
}

/// <summary>Something that the purchasing service sells.</summary>
/// <param name="localizedPrice">With its currency, as the player reads it.</param>
public sealed record Product(string id, ProductType type, string localizedPrice)
{
    internal static string GetPriceString(Product? product) => product?.localizedPrice ?? "Buy";
}

/// <summary>The platform that sells products for money. All its calls to the listener come in a later frame.</summary>
public interface IPurchasingService
{
    void Initialize(IReadOnlyList<(string id, ProductType type)> products, IPurchasingListener listener);
}

/// <summary>The purchasing service once it is ready.</summary>
public interface IStoreController
{
    IReadOnlyList<Product> products { get; }

    /// <summary>Asks the player. The listener hears how it ended.</summary>
    void InitiatePurchase(string productId);

    /// <summary>The player has got the product.</summary>
    void ConfirmPendingPurchase(Product product);
}

public interface IPurchasingListener
{
    void OnInitialized(IStoreController controller);
    void OnInitializeFailed(string reason);

    /// <summary>The player has paid. The purchase stays pending until it is confirmed.</summary>
    /// <param name="receipt">The backend grants what it stands for.</param>
    void ProcessPurchase(Product product, string receipt);

    /// <summary>The player cancelled, or the purchase was refused.</summary>
    void OnPurchaseFailed(Product? product, string reason);
}
