using Game.Ads;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>The coin chest between two lives: offered for an advert, or opened without a question where there are none.</summary>
public sealed class CoinChestPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;

    /// <summary>Opens the chest or offers it, or else perhaps shows an advert.</summary>
    /// <param name="mayOffer">False if the player has just opened capsules: the chest then waits for the next death.</param>
    public void CheckShow(bool mayOffer = true)
    {
        if (AdManager.adsEnabled && !AdManager.incentivizedAdAvailable)
            return;
        if (!Hub.dailyChests.coinChestAvailable)
            ShowInterstitialAd();
        else if (mayOffer && AdManager.adsEnabled)
            tweenVisible.Show();
        else if (mayOffer)
            Hub.OpenCoinChest();
    }

    public void OnYesClicked()
    {
        if (!tweenVisible.visible)
            return;
        tweenVisible.Hide();
        if (AdManager.adsEnabled && AdManager.incentivizedAdAvailable)
            AdManager.ShowIncentivizedAd(static watched =>
            {
                if (watched)
                    Hub.OpenCoinChest();
            });
        else
            Hub.OpenCoinChest();
    }

    public void OnNoClicked()
    {
        if (!tweenVisible.visible)
            return;
        tweenVisible.Hide();
        ShowInterstitialAd();
    }

    private static void ShowInterstitialAd()
    {
        if (AdManager.adsEnabled && AdManager.interstitialAdAvailable && RemoteSettingsVariables.ShowInterstitialAds)
            AdManager.ShowInterstitialAd();
    }
}
