/*
 * Shows how far the player is towards the star chest and opens it on a click. OnUpdate sets the
 * visibility of the parts and the timer from Hub.dailyChests each time, but rewrites texts and bar
 * only when the star count or the chest's active flag differs from the remembered values. A
 * refresh of the daily chests swaps the icon, hides the whole object if there is no chest, and
 * forces that rewrite.
 */
namespace Game;

/// <summary>The chest for stars that were collected in matches.</summary>
public sealed class StarChest : Component, ILocalizedObject
{
    public Image icon = null!;
    public UI.DateTime unlockTimer = null!;
    public SceneObject openButton = null!;

    /// <summary>Shown until the next star chest has come.</summary>
    public SceneObject inactiveMask = null!;
    public SceneObject activeIndicator = null!;
    public UI.ProgressBar starsProgressBar = null!;
    public Text progressText = null!;
    public Text header = null!;
    public LocalizedString collectStarsString = new();
    public LocalizedString comeBackString = new();
    public LocalizedString fullString = new();

    private static DailyChests chests => Hub.dailyChests;

    /// <summary>-1 draws the progress anew.</summary>
    private int _previousStarCount;
    private bool _previousChestActive;

    protected override void OnCreate()
    {
        chests.onRefreshed += OnDailyChestsRefreshed;
        if (Localization.instance is { } localization)
            localization.onLanguageChanged += ShowTexts;
        OnDailyChestsRefreshed();
    }

    protected override void OnRemove()
    {
        chests.onRefreshed -= OnDailyChestsRefreshed;
        if (Localization.instance is { } localization)
            localization.onLanguageChanged -= ShowTexts;
    }

    protected override void OnUpdate()
    {
        var chest = chests.starChest;
        if (chest.chest == null)
            return;
        // Active but not yet available: only then does the timer show and count down.
        bool waits = chest is { active: true, available: false };
        inactiveMask.SetActive(!chest.available && !chest.opened);
        // Being available is not enough, the stars must suffice too. OnClick tests the same
        // condition again, and also that no other chest is being opened.
        openButton.SetActive(chest.available && chests.stars >= chests.starChestRequiredStars);
        unlockTimer.sceneObject.SetActive(waits);
        activeIndicator.SetActive(chest.available);
        progressText.sceneObject.SetActive(chest.available);
        if (waits)
            unlockTimer.UpdateTime(chest.timeUntilAvailable);
        if (chests.stars != _previousStarCount || chest.active != _previousChestActive)
            ShowTexts();
    }

    /// <summary>Called by the open button.</summary>
    public void OnClick()
    {
        if (chests.starChest.available && chests.stars >= chests.starChestRequiredStars && !ChestOpenMenu.openingChest)
            Hub.OpenStarChest();
    }

    private void OnDailyChestsRefreshed()
    {
        var chest = chests.starChest.chest;
        icon.sprite = chest?.icon;
        sceneObject.SetActive(chest != null);
        // Makes the comparison in OnUpdate fail, so the texts are written again even if the star
        // count is the same as before the refresh.
        _previousStarCount = -1;
    }

    private void ShowTexts()
    {
        int stars = chests.stars,
            required = chests.starChestRequiredStars;
        // Both remembered values are stored here, so a call from a language change also counts as
        // the latest drawing. The header below reads the new active flag.
        _previousStarCount = stars;
        _previousChestActive = chests.starChest.active;
        // 5 stars of 20 give 0.25. A requirement of 0 gives an empty bar instead of a division by
        // zero.
        starsProgressBar.SetProgress(required > 0 ? stars / (float)required : 0);
        progressText.text = stars < required ? $"{stars}/{required}" : fullString.text;
        header.text = (_previousChestActive ? collectStarsString : comeBackString).text;
    }
}
