/*
 * Polls every update whether a free chest can be opened and redraws only when the answer changes.
 * That answer lives in _chestAvailable: OnUpdate writes it, Draw picks the sprite, text and
 * colours by it, and OnClick does nothing while it is false. A change of language also leads to
 * Draw, since the text has to be read again.
 */
using Game.Ads;

namespace Game;

/// <summary>The frame around the free chests, and the button that opens the next one.</summary>
public sealed class FreeChestBox : Component, ILocalizedObject
{
    public Image background = null!;
    public Sprite? unavaliableSprite;
    public Sprite? availableSprite;
    public Text text = null!;
    public LocalizedString unavailableText = new();
    public LocalizedString availableText = new();
    public Color unavailableTextColor = Color.white;
    public Color availableTextColor = Color.white;
    public Image[] emptyChestImages = [];
    public Color unavailableEmptyChestColor = Color.white;
    public Color availableEmptyChestColor = Color.white;

    private bool _chestAvailable;

    protected override void OnCreate()
    {
        if (Localization.instance is { } localization)
            localization.onLanguageChanged += Draw;
        // Needed because OnUpdate returns early while the answer stays at its initial false, so
        // the unavailable look would otherwise not be drawn.
        Draw();
    }

    protected override void OnRemove()
    {
        if (Localization.instance is { } localization)
            localization.onLanguageChanged -= Draw;
    }

    protected override void OnUpdate()
    {
        // With adverts enabled, a ready chest still counts as unavailable until an advert can be
        // shown; with them disabled, the chest alone decides.
        bool available = IsAnyAvailable() && (!AdManager.adsEnabled || AdManager.incentivizedAdAvailable);
        if (available == _chestAvailable)
            return;
        _chestAvailable = available;
        Draw();
    }

    /// <summary>Opens the next free chest, after an advert where there are any.</summary>
    public void OnClick()
    {
        if (!_chestAvailable || ChestOpenMenu.openingChest || AdManager.viewingAd)
            return;
        if (AdManager.adsEnabled)
            AdManager.ShowIncentivizedAd(static watched =>
            {
                // An advert that was not watched to its reward leaves the chest unopened.
                if (watched)
                    Hub.OpenFreeChest();
            });
        else
            Hub.OpenFreeChest();
    }

    private static bool IsAnyAvailable()
    {
        foreach (var chest in Hub.dailyChests.freeChests)
            if (chest.available)
                return true;
        return false;
    }

    private void Draw()
    {
        background.sprite = _chestAvailable ? availableSprite : unavaliableSprite;
        text.text = (_chestAvailable ? availableText : unavailableText).text;
        text.color = _chestAvailable ? availableTextColor : unavailableTextColor;
        foreach (var image in emptyChestImages)
            image.color = _chestAvailable ? availableEmptyChestColor : unavailableEmptyChestColor;
    }
}
