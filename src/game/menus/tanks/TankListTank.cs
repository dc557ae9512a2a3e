namespace Game.UI;

/// <summary>The tile of one tank, which opens the popup of a tank that the player owns.</summary>
public sealed class TankListTank : RecycleableBehaviour<TankListTank>
{
    public Image tankIcon = null!;

    /// <summary>Tints the picture of a tank that the player doesn't own.</summary>
    public Color unknownTankColor = Color.white;
    public Text tankName = null!;
    public Image background = null!;
    public Sprite? lockedSprite;
    public Sprite? commonSprite;
    public Sprite? uncommonSprite;
    public Sprite? rareSprite;

    /// <summary>Shown for tanks that the player doesn't own.</summary>
    public SceneObject[] lockedItems = [];

    /// <summary>Shown for tanks that the player owns.</summary>
    public SceneObject[] unlockedItems = [];
    public SceneObject usedIcon = null!;

    /// <summary>Shown while the popup shows this tank.</summary>
    public SceneObject openFrame = null!;

    /// <summary>One for each upgrade.</summary>
    public Image[] upgradeLevelImages = [];
    public Color upgradedColor = Color.white;
    public Color unupgradedColor = Color.white;
    public TankNextUpgradeProgressBar progressBar = null!;

    /// <summary>Shown in place of the progress bar when the player has bought all upgrades.</summary>
    public SceneObject? completeItem;

    /// <summary>The part of the tile that the tutorial points at.</summary>
    public Rect tutorialDimCutoutRect;

    internal TankList list = null!;
    private Settings.Tank _tank = null!;
    private Button _button = null!;

    protected override void OnCreate() => _button = GetComponent<Button>()!;

    public void Refresh(Settings.Tank tank)
    {
        _tank = tank;
        var progress = Hub.progressionCollection[tank];
        foreach (var locked in lockedItems)
            locked.SetActive(!progress.owned);
        foreach (var unlocked in unlockedItems)
            unlocked.SetActive(progress.owned);
        tankIcon.sprite = tank.tankImage;
        tankIcon.color = progress.owned ? Color.white : unknownTankColor;
        tankName.text = tank.displayName;
        background.sprite = GetBackground(tank.rarity, progress.owned);
        usedIcon.SetActive(tank == Settings.Tank.selectedSettings);
        openFrame.SetActive(tank == list.popup.shownTank);
        for (int i = 0; i < upgradeLevelImages.Length; i++)
            upgradeLevelImages[i].color = i < progress.upgradeLevel ? upgradedColor : unupgradedColor;
        progressBar.UpdateProgress(progress);
        completeItem.OrNull()?.SetActive(progress.owned && progress.upgradeLevel >= tank.upgradeProgression?.upgrades.Length);
        _button.interactable = progress.owned;
    }

    public void OnClicked()
    {
        if (!Hub.progressionCollection[_tank].owned)
            return;
        list.OnTankClicked(_tank);
        Tutorial.Tutorial.AdvanceInstanceMessage();
    }

    private Sprite? GetBackground(TankRarity rarity, bool owned) =>
        !owned
            ? lockedSprite
            : rarity switch
            {
                TankRarity.Common => commonSprite,
                TankRarity.Uncommon => uncommonSprite,
                _ => rareSprite,
            };
}
