namespace Game;

/// <summary>After the second chest, asks once whether the player likes the game, and whoever does for a review.</summary>
public sealed class ReviewPopup : Component
{
    private const string openedChestsKey = "reviewPopupOpenedChests";
    private const int chestsBefore = 1;

    public TweenVisibleBase background = null!;

    /// <summary>Asks whether the player likes the game.</summary>
    public TweenVisibleBase popup = null!;

    /// <summary>Asks for the review.</summary>
    public TweenVisibleBase reviewPrompt = null!;

    /// <summary>The game's ids in the shops.</summary>
    public string appleId = "";
    public string googlePlayId = "";

    protected override void OnCreate() => ChestOpenMenu.onFinishOpenChest += OnFinishOpenChest;

    protected override void OnRemove() => ChestOpenMenu.onFinishOpenChest -= OnFinishOpenChest;

    public void OnFinishOpenChest()
    {
        int opened = StoredSettings.GetInt(openedChestsKey, 0);
        StoredSettings.Set(openedChestsKey, opened + 1);
        if (opened != chestsBefore || BuildSettings.settings is not { reviewPage: not "" })
            return;
        Tutorial.Tutorial.OpenWhenSilent(this, Ask);
    }

    private void Ask()
    {
        background.Show();
        popup.Show();
    }

    public void OnEnjoyingClicked()
    {
        if (NativeReviewRequest.UseNativeReviewRequest())
        {
            NativeReviewRequest.RequestReview();
            Hide();
            return;
        }
        popup.Hide();
        reviewPrompt.Show();
    }

    public void OnReviewClicked()
    {
        NativeReviewRequest.OpenReviewPage(appleId, googlePlayId);
        Hide();
    }

    public void Hide()
    {
        background.Hide();
        popup.Hide();
        reviewPrompt.Hide();
    }
}
