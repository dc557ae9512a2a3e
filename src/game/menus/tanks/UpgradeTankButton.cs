using System.Globalization;
using Social;
using UIDesigner;

namespace Game.UI;

/// <summary>Buys the next upgrade of a tank. Hidden when there is none.</summary>
public sealed class UpgradeTankButton : Button
{
    public Text upgradeDescriptionText = null!;
    public Text coinsText = null!;
    public Color affordableColor = Color.white;

    /// <summary>Of the price when the player has too few coins.</summary>
    public Color expensiveColor = Color.white;
    public TankNextUpgradeProgressBar nextUpgradeProgressBar = null!;

    /// <summary>The command that upgrades a tank on the menu's stage. Without it the button upgrades in place.</summary>
    [Authored]
    private IntProviderReference _upgradingTankIndex = new();

    private TankUpgradeProgress? _progress;
    private bool _isUpgrading;

    protected override void OnCreate()
    {
        base.OnCreate();
        SocialUser.localUser.onReset += OnAnswered; // the answer will not come
    }

    protected override void OnRemove() => SocialUser.localUser.onReset -= OnAnswered;

    public void Refresh(TankUpgradeProgress progress)
    {
        _progress = progress;
        var cost = Hub.upgradeCostCollection[progress];
        sceneObject.SetActive(cost != null);
        if (cost == null)
            return;
        var upgrades = progress.tank.upgradeProgression?.upgrades ?? [];
        upgradeDescriptionText.text = upgrades.ElementAtOrDefault(progress.upgradeLevel)?.localizedDescription ?? "";
        coinsText.text = cost.coins.ToString(CultureInfo.InvariantCulture);
        coinsText.color = Hub.progressionCollection.coins >= cost.coins ? affordableColor : expensiveColor;
        nextUpgradeProgressBar.UpdateProgress(progress);
        interactable = !_isUpgrading && progress.collectionCount >= cost.tankCount;
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        if (!interactable || _progress == null)
            return;
        if (_upgradingTankIndex.defined)
            UpgradeOnStage(_progress.tank);
        else
            UpgradeInPlace(_progress);
    }

    /// <summary>The stage covers the button until it is left.</summary>
    private void UpgradeOnStage(Settings.Tank tank)
    {
        if (_upgradingTankIndex.value == TankVariableUpdater.noTank)
            _upgradingTankIndex.SetValue(tank.enabledIndex);
    }

    private void UpgradeInPlace(TankUpgradeProgress progress)
    {
        _isUpgrading = true;
        interactable = false;
        if (!Hub.UpgradeTank(progress, _ => OnAnswered()))
            OnAnswered();
    }

    /// <summary>The popup may show another tank by now.</summary>
    private void OnAnswered()
    {
        _isUpgrading = false;
        if (_progress != null)
            Refresh(_progress);
    }
}
