/*
 * Chooses in CheckShow between no reaction, an interstitial advert and the offer. The click
 * handlers then end the offer: yes leads to Hub.OpenCoinChest, by way of a rewarded advert if one
 * is ready, and no leads to an interstitial.
 */
using Game.Ads;

namespace Game;

/// <summary>Offers the coin chest between two lives, for an advert where there are any.</summary>
public sealed class CoinChestPopup : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;
    public Text sentence = null!;
    public LocalizedString advertString = new();
    public LocalizedString freeString = new();

    /// <summary>Shows the offer, or else perhaps an advert.</summary>
    public void CheckShow()
    {
        // With adverts enabled but no rewarded one ready, not even an interstitial follows.
        if (AdManager.adsEnabled && !AdManager.incentivizedAdAvailable)
            return;
        if (!Hub.dailyChests.coinChestAvailable)
        {
            ShowInterstitialAd();
            return;
        }
        sentence.text = (AdManager.adsEnabled ? advertString : freeString).text;
        tweenVisible.Show();
    }

    public void OnYesClicked()
    {
        if (!tweenVisible.visible)
            return;
        tweenVisible.Hide();
        // Asked again because availability may have changed while the offer stood; without a ready
        // advert the chest opens directly.
        if (AdManager.adsEnabled && AdManager.incentivizedAdAvailable)
            AdManager.ShowIncentivizedAd(static watched =>
            {
                // An advert that reports false brings no chest.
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
