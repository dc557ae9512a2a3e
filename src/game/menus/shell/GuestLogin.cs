using Social;

namespace Game;

/// <summary>Logs in as a guest, for the menu: it has no screen yet on which players choose how to log in.</summary>
internal static class GuestLogin
{
    private static bool _loggingIn;
    private static Action? _onLoggedIn;

    public static void Initialize()
    {
        SocialUser.localUser.onLogInSuccess += OnSuccess;
        SocialUser.localUser.onLogInFailure += OnFailure;
    }

    /// <param name="onLoggedIn">Called once, at once if the player is logged in already.</param>
    public static void LogIn(Action? onLoggedIn = null)
    {
        if (SocialUser.localUser.loggedIn)
        {
            onLoggedIn?.Invoke();
            return;
        }
        _onLoggedIn ??= onLoggedIn;
        if (_loggingIn)
            return;
        _loggingIn = true;
        SocialUser.localUser.DeviceLogIn();
    }

    private static void OnSuccess()
    {
        _loggingIn = false;
        var onLoggedIn = _onLoggedIn;
        _onLoggedIn = null;
        onLoggedIn?.Invoke();
    }

    private static void OnFailure(string error)
    {
        _loggingIn = false;
        _onLoggedIn = null;
        MenuVariableUpdater.OnLogInFailed(error);
    }
}
