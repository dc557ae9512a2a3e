namespace Social;

/// <summary>The sign-in service in use. The program chooses it at its start.</summary>
public static class SignInService
{
    public static ISignInService current { get; set; } = new NoSignInService();

    /// <summary>Nobody can sign in.</summary>
    private sealed class NoSignInService : ISignInService
    {
        public bool authenticated => false;
        public string userName => "";
        public string serverAuthCode => "";

        public void Activate(SignInOptions options) { }

        public void Authenticate(Action<bool> onAuthenticated) => MainThread.Post(() => onAuthenticated(false));

        public void GetAnotherServerAuthCode(bool reauthenticate, Action<string>? onCode) => MainThread.Post(() => onCode?.Invoke(""));

        public void SignOut() { }
    }
}
