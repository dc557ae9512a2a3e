/*
 * Offers products at a fixed "free" caption and lets the backend decide whether a pack may be
 * taken now. Initialize stores the listener and builds the products; InitiatePurchase then asks
 * the backend, and OnStarted either passes the receipt to the listener or refuses. A refusal
 * reports the failure to the listener first and then shows the player a message with the reason or
 * the waiting time.
 */
using System.Globalization;
using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>Stands in for a purchasing service: everything is free, but some packs must wait until they come again.</summary>
public sealed class FreePurchases(AskPlayer ask) : IPurchasingService, IStoreController
{
    private const double secondsPerMinute = 60;

    public IReadOnlyList<Product> products { get; private set; } = [];

    /// <summary>
    /// Set by Initialize, which must come before any purchase.
    /// </summary>
    private IPurchasingListener _listener = null!;
    private bool _purchasing;

    public void Initialize(IReadOnlyList<(string id, ProductType type)> offered, IPurchasingListener listener)
    {
        _listener = listener;
        var price = ServiceQuestion.GetText("free");
        products = [.. offered.Select(product => new Product(product.id, product.type, price))];
        // Posted, so that the caller can finish its own setup before the listener hears of it.
        MainThread.Post(() => listener.OnInitialized(this));
    }

    /// <summary>One at a time: ignored while the backend is being asked.</summary>
    public void InitiatePurchase(string productId)
    {
        if (_purchasing)
            return;
        _purchasing = true;
        // The id must be one of those given to Initialize, since First throws when nothing
        // matches.
        var product = products.First(product => product.id == productId);
        BackendClientAPI.StartPurchase(productId, result => OnStarted(product, result));
    }

    /// <summary>Nothing to do: the backend has noted the receipt.</summary>
    public void ConfirmPendingPurchase(Product product) { }

    private void OnStarted(Product product, StartPurchaseResult result)
    {
        // A wait above 0 is a refusal too, although the backend reports no error.
        if (result.error || result.waitSeconds > 0)
        {
            Refuse(product, result);
            return;
        }
        // Cleared before the listener is called, so that it can start another purchase from its
        // callback.
        _purchasing = false;
        _listener.ProcessPurchase(product, result.receipt);
    }

    /// <summary>The purchase has failed before the player reads why.</summary>
    private void Refuse(Product product, StartPurchaseResult result)
    {
        _purchasing = false;
        _listener.OnPurchaseFailed(product, result.error ? result.errorMessage : "Not Available Yet");
        var text = result.error ? MessageTerms.Translate(result.errorMessage) : DescribeWait(TimeSpan.FromSeconds(result.waitSeconds));
        if (text == "")
            text = ServiceQuestion.GetText("Please_try_again");
        // Without an accept caption only the button to leave is shown, so the answer is of no
        // interest.
        var message = new ServiceQuestion
        {
            icon = "GiftIcon",
            title = GetName(product),
            text = text,
            refuse = "ok",
        };
        ask(message, static _ => { });
    }

    /// <summary>
    /// Picks the largest unit of which at least two are left, and rounds up, so the number is never
    /// below 2 and never promises too early a return. 50 hours are 2.08 days and give 3 days; 47
    /// hours stay 47 hours; 90 minutes are only 1.5 hours and stay 90 minutes; 20 seconds give 2
    /// minutes.
    /// </summary>
    private static string DescribeWait(TimeSpan wait)
    {
        if (wait.TotalDays >= 2)
            return Fill("back_in_days", Math.Ceiling(wait.TotalDays));
        if (wait.TotalHours >= 2)
            return Fill("back_in_hours", Math.Ceiling(wait.TotalHours));
        double minutes = Math.Max(2, Math.Ceiling(wait.TotalSeconds / secondsPerMinute));
        return Fill("back_in_minutes", minutes);
    }

    private static string Fill(string termKey, double number) =>
        string.Format(CultureInfo.InvariantCulture, ServiceQuestion.GetText(termKey), number);

    /// <summary>
    /// The first kind of settings that knows the id gives the name; the bare id is the last resort.
    /// </summary>
    private static string GetName(Product product) =>
        StoreItemCurrencySettings.Get(product.id)?.localizedDisplayName
        ?? StoreItemSubscriptionSettings.Get(product.id)?.localizedDisplayName
        ?? StarterPackSettings.Get(product.id)?.localizedDisplayName
        ?? product.id;
}
