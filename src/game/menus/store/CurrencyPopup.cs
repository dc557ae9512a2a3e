namespace Game.UI;

/// <summary>Tells that the player has too few coins or gems for something, and leads to the store.</summary>
public sealed class CurrencyPopup : Component
{
    public TweenVisibleBase tweenVisible = null!;
    public Text title = null!;
    public Text description = null!;

    /// <summary>Shows the currency.</summary>
    public Image icon = null!;
    public Sprite? coinIcon;
    public Sprite? gemIcon;

    private bool _viewingGems;

    protected override void OnCreate()
    {
        Hub.onCoinPurchaseAttempted += OnCoinPurchaseAttempted;
        Hub.onGemPurchaseAttempted += OnGemPurchaseAttempted;
    }

    protected override void OnRemove()
    {
        Hub.onCoinPurchaseAttempted -= OnCoinPurchaseAttempted;
        Hub.onGemPurchaseAttempted -= OnGemPurchaseAttempted;
    }

    public void OnYesClicked()
    {
        StoreList.Open(_viewingGems ? StoreListCategoryCurrencyType.Gems : StoreListCategoryCurrencyType.Coins);
        tweenVisible.Hide();
    }

    public void OnNoClicked() => tweenVisible.Hide();

    private void OnCoinPurchaseAttempted() => Show("Not Enough Coins", viewingGems: false);

    private void OnGemPurchaseAttempted() => Show("Not Enough Gems", viewingGems: true);

    private void Show(string shortage, bool viewingGems)
    {
        _viewingGems = viewingGems;
        title.text = MessageTerms.Translate(shortage);
        description.text = MessageTerms.Translate("Get More?");
        icon.sprite = _viewingGems ? gemIcon : coinIcon;
        tweenVisible.Show();
    }
}
