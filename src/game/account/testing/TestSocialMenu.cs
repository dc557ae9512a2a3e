/*
 * Three independent components: one shows and hides the screen, one mirrors the local user's name
 * and id, and one sends a friend request to a typed id. They share no state with each other and
 * reach the account only through SocialUser.localUser.
 */
namespace Social;

// Small parts of the screen that tries the social features.

/// <summary>The screen itself, hidden at first.</summary>
public sealed class TestSocialMenu : Component
{
    protected override void OnStart() => Hide();

    public void Show() => sceneObject.SetActive(true);

    public void Hide() => sceneObject.SetActive(false);
}

public sealed class TestLocalUserInfo : Component
{
    public Text nameText = null!;
    public Text playerIdText = null!;

    protected override void OnCreate()
    {
        SocialUser.localUser.onLogInSuccess += Show;
        SocialUser.localUser.onNameChanged += Show;
        // A login that finished before this component existed raises no event for it, so the texts
        // are filled here.
        if (SocialUser.localUser.loggedIn)
            Show();
    }

    /// <summary>
    /// The local user is static and outlives this component, so its events would go on calling Show
    /// without this.
    /// </summary>
    protected override void OnRemove()
    {
        SocialUser.localUser.onLogInSuccess -= Show;
        SocialUser.localUser.onNameChanged -= Show;
    }

    private void Show()
    {
        nameText.text = SocialUser.localUser.name ?? "";
        playerIdText.text = SocialUser.localUser.playerId ?? "";
    }
}

public sealed class TestSendFriendRequest : Component
{
    /// <summary>Takes the player id of the new friend.</summary>
    public TextField playerIdField = null!;

    public void Send()
    {
        if (playerIdField.text == "")
            return;
        SocialUser.localUser.SendFriendRequest(playerIdField.text);
        playerIdField.text = "";
    }
}
