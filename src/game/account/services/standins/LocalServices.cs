using Game.Ads;
using Social;

namespace Game;

/// <summary>Puts the stand-ins in the place of services that this platform does not have.</summary>
public static class LocalServices
{
    /// <param name="openedLink">The invite that the game was started with; null without one.</param>
    /// <param name="showAdverts">Shows cards where adverts would run.</param>
    /// <returns>To be disposed at the end of the program, so that the last notes are written.</returns>
    public static IDisposable? Use(string? openedLink, bool showAdverts)
    {
        SignInService.current = new KeyFileSignIn(ServiceBox.Ask);
        PurchasingService.current = new FreePurchases(ServiceBox.Ask);
        DeepLinkInvites.service = new ClipboardLinks(ServiceBox.Ask, openedLink);
        AdManager.service = new PlaceholderAdverts(ServiceBox.Ask);
        AdManager.adsEnabled = showAdverts;
        if (StoredSettings.folder is not { } folder)
            return null;
        var analytics = new AnalyticsFile(folder);
        AttributionInitializer.service = analytics;
        var performance = new PerformanceFile(folder);
        PerformanceMonitorInitializer.service = performance;
        return new Notes(analytics, performance);
    }

    private sealed class Notes(AnalyticsFile analytics, PerformanceFile performance) : IDisposable
    {
        public void Dispose()
        {
            analytics.Dispose();
            performance.Dispose();
        }
    }
}
