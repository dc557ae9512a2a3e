namespace Game;

/// <summary>What can be switched for all players without a new version of the game.</summary>
public static class RemoteSettingsVariables
{
    private const string showInterstitialAdsKey = "show_interstitial_ads";

#pragma warning disable IDE1006 // named like the switches of the remote settings
    private const bool DefaultShowInterstitialAds = true;

    /// <summary>Adverts between two screens are allowed.</summary>
    public static bool ShowInterstitialAds { get; private set; }
#pragma warning restore IDE1006

    private static bool _initialized;

    public static void Initialize()
    {
        if (_initialized)
            return;
        _initialized = true;
        ShowInterstitialAds = DefaultShowInterstitialAds;
        RemoteSettings.onUpdated += HandleRemoteSettings;
    }

    /// <summary>Whatever has changed, and wherever it comes from, the settings are read anew.</summary>
    private static void HandleRemoteSettings(bool wasUpdatedFromServer, bool settingsChanged, int serverResponse) =>
        ShowInterstitialAds = RemoteSettings.GetBool(showInterstitialAdsKey, DefaultShowInterstitialAds);
}
