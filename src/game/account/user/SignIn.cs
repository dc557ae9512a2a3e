using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Social;

public sealed partial class SocialUserLocal
{
    /// <summary>The ways into an account: automatically at the start, or with the sign-in service, which works on any device.</summary>
    private sealed class SignIn(SocialUserLocal user)
    {
        /// <summary>Not 0: log in with the sign-in service at the start.</summary>
        private const string signedInKey = "GooglePlayGamesLoggedIn";

        private static ISignInService service => SignInService.current;

        private bool _initialized;

        /// <summary>The service gives its first code once. For another one, the player has to authenticate again.</summary>
        private bool _gotServerAuthCode;

        public void Initialize()
        {
            if (user.loggedIn)
                return;
            if (!_initialized)
                service.Activate(
                    new SignInOptions(serverAuthCode: true, forceRefresh: false, idToken: true, scope: "profile", debugLog: true)
                );
            _initialized = true;
            if (StoredSettings.GetInt(signedInKey) == 0)
                LogInWithKnownDevice();
            else if (service.authenticated)
                LogInWithCode();
            else
                service.Authenticate(user.UntilReset<bool>(OnAuthenticatedAtStart));
        }

        /// <summary>A guest's account is linked. Whoever is logged in already has to log in anew.</summary>
        public void LogIn()
        {
            if (service.authenticated)
                Log.Info("Already Logged In");
            else
                service.Authenticate(user.UntilReset<bool>(OnAuthenticated));
        }

        public void LogOut()
        {
            service.SignOut();
            StoredSettings.Set(signedInKey, 0);
            _gotServerAuthCode = false;
            user.Reset();
        }

        private void OnAuthenticatedAtStart(bool success)
        {
            if (success)
                LogInWithCode();
            else
                LogInWithKnownDevice();
        }

        private void LogInWithKnownDevice() =>
            BackendClientAPI.LogInWithDeviceId(createAccount: false, user.UntilReset<ClientLoginResult>(OnLoggedInWithoutCreatingAccount));

        private void OnLoggedInWithoutCreatingAccount(ClientLoginResult result)
        {
            if (result.error && result.noAccount)
                Events.Raise(user.onGooglePlayLoginFailed);
            else
                user.OnLoggedIn(result);
        }

        private void LogInWithCode() =>
            GetServerAuthCode(
                user.UntilReset<string>(code =>
                    BackendClientAPI.LogInWithGooglePlayGames(
                        code,
                        createAccount: false,
                        user.UntilReset<ClientLoginResult>(OnLoggedInWithCode)
                    )
                )
            );

        /// <summary>
        /// A sign-in without an account was never linked: the request failed, or this is another backend. The device may have an
        /// account all the same, so the player is a guest again, who can sign in anew.
        /// </summary>
        private void OnLoggedInWithCode(ClientLoginResult result)
        {
            if (!result.noAccount)
            {
                user.OnLoggedIn(result);
                return;
            }
            service.SignOut();
            _gotServerAuthCode = false;
            LogInWithKnownDevice();
        }

        private void GetServerAuthCode(Action<string>? onCode)
        {
            if (_gotServerAuthCode)
            {
                service.GetAnotherServerAuthCode(reauthenticate: true, onCode);
                return;
            }
            _gotServerAuthCode = true;
            onCode?.Invoke(service.serverAuthCode);
        }

        private void OnAuthenticated(bool success)
        {
            if (!success)
            {
                Log.Info("Authentication Failed");
                Events.Raise(user.onGooglePlayLoginFailed);
                return;
            }
            StoredSettings.Set(signedInKey, 1);
            if (!user.loggedIn)
                BackendClientAPI.LogInWithGooglePlayGames(
                    service.serverAuthCode,
                    createAccount: true,
                    user.UntilReset<ClientLoginResult>(LinkDevice)
                );
            else if (user.linkedWithGooglePlayGames)
                user.Reset();
            else
                LinkGuest();
        }

        private void LinkGuest()
        {
            _gotServerAuthCode = true;
            BackendClientAPI.LinkGooglePlayGamesAccount(service.serverAuthCode, user.UntilReset<bool>(_ => user.Reset()));
        }

        private void LinkDevice(ClientLoginResult result)
        {
            Log.Info($"Logged In With Google Play: {result.error}: {result.errorMessage}");
            if (result.error)
            {
                user.OnLoggedIn(result);
                return;
            }
            BackendClientAPI.LinkDeviceId(
                user.UntilReset<bool>(linked =>
                {
                    Log.Info("Device Id Linked: " + linked);
                    user.OnLoggedIn(result);
                })
            );
        }
    }
}
