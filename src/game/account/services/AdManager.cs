namespace Game.Ads;

/// <summary>Shows adverts: rewarded ones, which the player chooses to watch, and those between two screens.</summary>
public static class AdManager
{
    private const string incentivizedPlacementId = "rewardedVideo";
    private const string interstitialPlacementId = "video";

    /// <summary>The least seconds between the start of an advert and one between screens.</summary>
    private const double insterstitialShowInterval = 60;

    /// <summary>The game's id at the advertising service.</summary>
    private const string gameId = "skirmora";

    public static event Action? onStartViewingAd;
    public static event Action? onStopViewingAd;

    /// <summary>The program chooses it at its start.</summary>
    public static IAdvertService service { get; set; } = new NoAdverts();

    /// <summary>While it is false, players get the reward of an advert without one.</summary>
    public static bool adsEnabled { get; set; }
    public static bool incentivizedAdAvailable => service.IsReady(incentivizedPlacementId);
    public static bool interstitialAdAvailable => service.IsReady(interstitialPlacementId);

    /// <summary>An advert is on the screen.</summary>
    public static bool viewingAd { get; private set; }

    private static bool _initialized;
    private static double _lastAdShownTime;

    public static void Initialize()
    {
        if (_initialized)
            return;
        _initialized = true;
        if (!service.started)
            service.Start(gameId);
    }

    /// <param name="onWatched">True when the player watched it to the end.</param>
    public static void ShowIncentivizedAd(Action<bool>? onWatched) => Show(incentivizedPlacementId, onWatched);

    /// <summary>Does nothing when the last advert was a short while ago.</summary>
    public static void ShowInterstitialAd()
    {
        if (Time.realtime - _lastAdShownTime >= insterstitialShowInterval)
            Show(interstitialPlacementId, null);
    }

    private static void Show(string placement, Action<bool>? onWatched)
    {
        viewingAd = true;
        Events.Raise(onStartViewingAd);
        _lastAdShownTime = Time.realtime;
        service.Show(
            placement,
            outcome =>
            {
                viewingAd = false;
                onWatched?.Invoke(outcome == AdvertOutcome.Finished);
                Events.Raise(onStopViewingAd);
            }
        );
    }
}
