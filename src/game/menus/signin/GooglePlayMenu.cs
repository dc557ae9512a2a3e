using Social;

namespace Game;

/// <summary>Asks a player without an account on this device how to log in.</summary>
public sealed class GooglePlayMenu : Component
{
    /// <summary>Takes the place of the two buttons once the player has chosen.</summary>
    public SceneObject? loginIndicator;

    protected override void OnCreate()
    {
        SocialUser.localUser.onGooglePlayLoginFailed += Show;
        sceneObject.SetActive(false);
    }

    protected override void OnRemove() => SocialUser.localUser.onGooglePlayLoginFailed -= Show;

    public void Show()
    {
        sceneObject.SetActive(true);
        loginIndicator.OrNull()?.SetActive(false);
    }

    // A login may fail within its call, which shows this menu again. So it hides first.

    public void OnGooglePlayClicked()
    {
        Hide();
        SocialUser.localUser.GooglePlayLogIn();
    }

    public void OnGuestClicked()
    {
        Hide();
        SocialUser.localUser.DeviceLogIn();
    }

    private void Hide()
    {
        sceneObject.SetActive(false);
        loginIndicator.OrNull()?.SetActive(true);
    }
}
