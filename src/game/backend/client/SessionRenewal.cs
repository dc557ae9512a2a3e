using BackendPlatform.Service;

namespace BackendPlatform.Client.Internal;

/// <summary>
/// Logs the player in again when the backend has ended the session, as it does after a month, after many newer logins, or when an older
/// copy of its data was restored.
/// </summary>
/// <param name="onEnded">Whether the player has a session of the same account again. Not called while nobody can be reached.</param>
internal sealed class SessionRenewal(ServiceRequests requests, Action<bool> onEnded)
{
    private string _operation = "";
    private Func<string, LoginRequest>? _makeLogin;
    private string _playerId = "";

    /// <summary>The login that has begun the session.</summary>
    public void Remember(string operation, Func<string, LoginRequest> makeLogin, string playerId)
    {
        _operation = operation;
        _makeLogin = makeLogin;
        _playerId = playerId;
    }

    public void Renew(Action onDone)
    {
        if (_makeLogin is not { } makeLogin)
        {
            onDone();
            return;
        }
        var refused = requests.credential;
        // The request that was refused holds up all others in order.
        requests.SendSecret<LoginAnswer, bool?>(_operation, makeLogin, Take, IsGone, OnAnswered, inOrder: false);

        bool? Take(LoginAnswer answer)
        {
            if (requests.credential != refused)
                return null; // a newer login was quicker
            if (answer.playerId == _playerId)
                requests.credential = answer.sessionTicket;
            return answer.playerId == _playerId;
        }

        void OnAnswered(bool? renewed)
        {
            if (renewed is { } isSame)
                onEnded(isSame);
            onDone();
        }
    }

    /// <summary>False for an account that can no longer be logged in to, and null for a failure that may pass.</summary>
    private static bool? IsGone(ServiceError error) => error.code is ServiceError.accountNotFound or ServiceError.refused ? false : null;
}
