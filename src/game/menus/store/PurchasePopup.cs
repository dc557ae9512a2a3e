/*
 * Follows a purchase through the events of the store: a start puts up the background with the
 * waiting sign, a failure takes the background away, and a success fills the box and opens it.
 * Tanks and currencies share the start, the failure and ShowBox, and differ in what they write
 * into the box. After a success the background and the box stay until Hide is called.
 */
namespace Game.UI;

/// <summary>Blocks the screen while a purchase is under way, and then shows what was bought.</summary>
public sealed class PurchasePopup : Component
{
    /// <summary>Stops all clicks below it.</summary>
    public TweenVisibleBase background = null!;
    public TweenVisibleBase box = null!;
    public Image icon = null!;
    public Image tankBackground = null!;

    /// <summary>One for each rarity.</summary>
    public Sprite[] tankRarityBackgrounds = [];
    public Text amount = null!;
    public RarityLook rarityLook = null!;

    /// <summary>Shown on the background until the answer is there.</summary>
    public SceneObject waiting = null!;
    public AudioSource? boughtSound;

    protected override void OnCreate()
    {
        Hub.store.onBeginPurchaseStoreItemTank += OnPurchaseStarted;
        Hub.store.onBeginPurchaseStoreItemCurrency += OnPurchaseStarted;
        Hub.store.onPurchaseStoreItemTankFailed += OnPurchaseFailed;
        Hub.store.onPurchaseStoreItemCurrencyFailed += OnPurchaseFailed;
        Hub.store.onPurchaseStoreItemTank += OnTankPurchaseSuccessful;
        Hub.store.onPurchaseStoreItemCurrency += OnCurrencyPurchaseSuccessful;
    }

    protected override void OnRemove()
    {
        Hub.store.onBeginPurchaseStoreItemTank -= OnPurchaseStarted;
        Hub.store.onBeginPurchaseStoreItemCurrency -= OnPurchaseStarted;
        Hub.store.onPurchaseStoreItemTankFailed -= OnPurchaseFailed;
        Hub.store.onPurchaseStoreItemCurrencyFailed -= OnPurchaseFailed;
        Hub.store.onPurchaseStoreItemTank -= OnTankPurchaseSuccessful;
        Hub.store.onPurchaseStoreItemCurrency -= OnCurrencyPurchaseSuccessful;
    }

    public void Hide()
    {
        background.Hide();
        box.Hide();
    }

    private void OnPurchaseStarted()
    {
        // ShowBox switches it off after a success, so each purchase has to switch it on again.
        waiting.SetActive(true);
        background.Show();
    }

    /// <summary>
    /// The box opens only on success, so the background is all that has to go.
    /// </summary>
    private void OnPurchaseFailed() => background.Hide();

    private void OnTankPurchaseSuccessful(StoreItemTank bought)
    {
        icon.sprite = bought.tank.tankImage;
        // The number of the enum value is the index, so the sprites must be in the order of those
        // numbers, with one for each rarity that can be bought.
        tankBackground.sprite = tankRarityBackgrounds[(int)bought.tank.rarity];
        tankBackground.sceneObject.SetActive(true);
        // A single copy gets no number, while three copies give "x3".
        amount.text = bought.count > 1 ? $"x{bought.count}" : "";
        ShowBox(bought.tank.rarity);
    }

    private void OnCurrencyPurchaseSuccessful(StoreItemCurrency bought)
    {
        icon.sprite = bought.currencySettings.image;
        // Packs have no rarity background. The handler for tanks switches it on again, because
        // both use the same image.
        tankBackground.sceneObject.SetActive(false);
        amount.text = bought.amount.ToString("n0", UIDesigner.TextFormat.culture);
        ShowBox(TankRarity.VIP); // coins and gems shine like the most precious tanks
    }

    private void ShowBox(TankRarity rarity)
    {
        waiting.SetActive(false);
        rarityLook.Show(rarity);
        box.Show();
        boughtSound.OrNull()?.Play();
    }
}
