using System.Globalization;

namespace Game.UI;

// What the cards of the store and the questions before a purchase have in common.

/// <summary>Shows an offer of tanks: what it is, what it costs, and how far it brings the player.</summary>
public sealed class StoreItemTankInfo : Component
{
    public Image image = null!;
    public Image background = null!;
    public Text nameText = null!;
    public Text costText = null!;
    public Text amountText = null!;
    public SceneObject coinIcon = null!;
    public SceneObject gemIcon = null!;
    public SceneObject unpurchasedIndicator = null!;
    public SceneObject? purchasedIndicator;
    public TankNextUpgradeProgressBar progressBar = null!;
    public RarityLook? rarityLook;

    /// <summary>One for each rarity.</summary>
    public StoreListItemTankRarityConfiguration[] rarityConfigurations = [];

    public void Refresh(StoreItemTank tank)
    {
        image.sprite = tank.tank.tankImage;
        nameText.text = tank.tank.displayName;
        costText.text = tank.cost.ToString(CultureInfo.InvariantCulture);
        amountText.text = "x" + tank.count.ToString(CultureInfo.InvariantCulture);
        coinIcon.SetActive(tank.currencyType == StoreItemCurrencyType.Coins);
        gemIcon.SetActive(tank.currencyType == StoreItemCurrencyType.Gems);
        unpurchasedIndicator.SetActive(tank.available);
        purchasedIndicator.OrNull()?.SetActive(!tank.available);
        progressBar.UpdateProgress(Hub.progressionCollection[tank.tank]);
        var look = rarityConfigurations[(int)tank.tank.rarity];
        background.sprite = look.background;
        amountText.color = look.costColor;
        rarityLook.OrNull()?.Show(tank.tank.rarity);
    }
}

/// <summary>How offers of tanks of one rarity look.</summary>
public sealed class StoreListItemTankRarityConfiguration
{
    public Sprite? background;

    /// <summary>Of the number of copies.</summary>
    public Color costColor = Color.white;
}

/// <summary>Shows a pack of coins or gems.</summary>
public sealed class StoreItemCurrencyInfo : Component
{
    public Image image = null!;
    public Text nameText = null!;
    public Text costText = null!;
    public Text amountText = null!;

    public Image background = null!;
    public Sprite? coinsBackground;
    public Sprite? gemsBackground;

    /// <summary>Shown for packs of gems.</summary>
    public SceneObject gemsIcon = null!;

    /// <summary>Shown for packs of coins.</summary>
    public SceneObject coinsIcon = null!;

    /// <summary>Shown for packs that cost gems.</summary>
    public SceneObject gemsCostIcon = null!;

    public void Refresh(StoreItemCurrency currency, StoreListCategoryCurrencyType currencyType)
    {
        image.sprite = currency.currencySettings.image;
        nameText.text = currency.currencySettings.localizedDisplayName;
        costText.text = currency.priceString;
        gemsCostIcon.SetActive(currency.currencyType != StoreItemCurrencyType.RealMoney);
        bool isCoins = currencyType == StoreListCategoryCurrencyType.Coins;
        coinsIcon.SetActive(isCoins);
        gemsIcon.SetActive(!isCoins);
        background.sprite = isCoins ? coinsBackground : gemsBackground;
        amountText.text = currency.amount.ToString(CultureInfo.InvariantCulture);
    }
}
