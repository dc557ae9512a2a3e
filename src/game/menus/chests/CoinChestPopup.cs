using Game.Ads;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>The coin chest between two lives: offered for an advert, or opened without a question where there are none.</summary>
public sealed class CoinChestPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;

    /// <summary>Opens the chest or offers it, or else perhaps shows an advert.</summary>
    /// <param name="mayAsk">False if the player has just answered another question.</param>
    public void CheckShow(bool mayAsk = true)
    {
        if (AdManager.adsEnabled && !AdManager.incentivizedAdAvailable)
            return;
        if (!Hub.dailyChests.coinChestAvailable)
            ShowInterstitialAd();
        else if (!AdManager.adsEnabled)
            Hub.OpenCoinChest();
        else if (mayAsk)
            tweenVisible.Show();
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
