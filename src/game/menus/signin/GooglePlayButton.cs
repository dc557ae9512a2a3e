using Social;

namespace Game;

/// <summary>A button that depends on whether the player has signed in.</summary>
public abstract class GooglePlayButton : Button
{
    private bool _googlePlayGamesLoggedIn;

    protected override void OnCreate()
    {
        base.OnCreate();
        SocialUser.localUser.onLogInSuccess += Refresh;
        SocialUser.localUser.onReset += Refresh;
        _googlePlayGamesLoggedIn = SignInService.current.authenticated;
        OnGooglePlayGamesLoginChanged(_googlePlayGamesLoggedIn);
    }

    protected override void OnRemove()
    {
        SocialUser.localUser.onLogInSuccess -= Refresh;
        SocialUser.localUser.onReset -= Refresh;
        base.OnRemove();
    }

    protected abstract void OnGooglePlayGamesLoginChanged(bool loggedIn);

    private void Refresh()
    {
        bool loggedIn = SignInService.current.authenticated;
        if (loggedIn == _googlePlayGamesLoggedIn)
            return;
        _googlePlayGamesLoggedIn = loggedIn;
        OnGooglePlayGamesLoginChanged(loggedIn);
    }
}

/// <summary>Signs a guest in. He keeps what he owns.</summary>
public sealed class GooglePlayLoginButton : GooglePlayButton
{
    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        SocialUser.localUser.GooglePlayLogIn();
    }

    protected override void OnGooglePlayGamesLoginChanged(bool loggedIn) => sceneObject.SetActive(!loggedIn);
}

public sealed class GooglePlayLogoutButton : GooglePlayButton
{
    /// <summary>The name by which the player has signed in.</summary>
    public Text usernameText = null!;

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        SocialUser.localUser.GooglePlayLogOut();
    }

    protected override void OnGooglePlayGamesLoginChanged(bool loggedIn)
    {
        sceneObject.SetActive(loggedIn);
        if (loggedIn)
            usernameText.text = SignInService.current.userName;
    }
}
