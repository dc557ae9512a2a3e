using System.Globalization;
using Social;

namespace Game;

/// <summary>Opens the page of tanks. A badge counts the tanks that can be upgraded since the player last looked.</summary>
public sealed class TanksMenuTabButton : MenuTabButton
{
    private const string seenKey = "hasSeenAvailableUpgrades";

    public SceneObject upgradeIndicator = null!;
    public Text availableUpgradesText = null!;

    private int _availableUpgrades = -1; // the first count is a change
    private int _lastSeenAvailableUpgrades;

    protected override void OnCreate()
    {
        base.OnCreate();
        _lastSeenAvailableUpgrades = StoredSettings.GetInt(seenKey, 0);
        upgradeIndicator.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (!SocialUser.localUser.loggedIn || Hub.progressionCollection.availableUpgrades == _availableUpgrades)
            return;
        _availableUpgrades = Hub.progressionCollection.availableUpgrades;
        if (_availableUpgrades < _lastSeenAvailableUpgrades)
            Remember(_availableUpgrades);
        int unseen = _availableUpgrades - _lastSeenAvailableUpgrades;
        upgradeIndicator.SetActive(unseen > 0);
        availableUpgradesText.text = unseen.ToString(CultureInfo.InvariantCulture);
    }

    public override void OnTabSelected(MenuTab selectedTab)
    {
        base.OnTabSelected(selectedTab);
        if (!ReferenceEquals(selectedTab, tab))
            return;
        Remember(Hub.progressionCollection.availableUpgrades);
        upgradeIndicator.SetActive(false);
    }

    private void Remember(int upgrades)
    {
        _lastSeenAvailableUpgrades = upgrades;
        StoredSettings.Set(seenKey, upgrades);
    }
}
