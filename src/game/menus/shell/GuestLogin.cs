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
        SocialUser.localUser.onReset += Forget;
        SocialUser.localUser.onGooglePlayLoginFailed += OnNoAccount;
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
        SocialUser.localUser.Initialize();
    }

    /// <summary>This device is new. Whoever has signed in gets here only when that fails.</summary>
    private static void OnNoAccount()
    {
        if (_loggingIn)
            SocialUser.localUser.DeviceLogIn();
    }

    private static void OnSuccess()
    {
        if (!SocialUser.localUser.inventoryItems.Exists(static item => Settings.Tank.sortedTanks.ContainsKey(item.itemId)))
            SocialUserTankUpgradeProgressCollection.GrantTutorialTank(static _ => { }); // no tutorial gives it yet
        var onLoggedIn = _onLoggedIn;
        Forget();
        onLoggedIn?.Invoke();
    }

    private static void OnFailure(string error)
    {
        Forget();
        MenuVariableUpdater.OnLogInFailed(error);
    }

    /// <summary>Also after a logout, which the answer to an earlier login does not survive.</summary>
    private static void Forget()
    {
        _loggingIn = false;
        _onLoggedIn = null;
    }
}
