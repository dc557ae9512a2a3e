namespace Social;

/// <summary>The platform's sign-in: proves who the player is on any device, by a code that the backend accepts.</summary>
public interface ISignInService
{
    bool authenticated { get; }

    /// <summary>By which the service knows the player; empty before the first authentication.</summary>
    string userName { get; }

    /// <summary>Of the last authentication. The backend takes it as the proof.</summary>
    string serverAuthCode { get; }

    void Activate(SignInOptions options);

    /// <summary>May ask the player. Answers in a later frame; false when it failed or the player refused.</summary>
    void Authenticate(Action<bool> onAuthenticated);

    void GetAnotherServerAuthCode(bool reauthenticate, Action<string>? onCode);
    void SignOut();
}

/// <param name="forceRefresh">Asks the player for consent each time.</param>
/// <param name="scope">What the game may read of the player's account.</param>
public sealed record SignInOptions(bool serverAuthCode, bool forceRefresh, bool idToken, string scope, bool debugLog);
