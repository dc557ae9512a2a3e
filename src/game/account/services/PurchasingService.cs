namespace Game;

/// <summary>The purchasing service in use. The program chooses it at its start.</summary>
public static class PurchasingService
{
    public static IPurchasingService current { get; set; } = new NothingForSale();

    private sealed class NothingForSale : IPurchasingService
    {
        public void Initialize(IReadOnlyList<(string id, ProductType type)> products, IPurchasingListener listener) =>
            MainThread.Post(() => listener.OnInitializeFailed("There is no purchasing service."));
    }
}
