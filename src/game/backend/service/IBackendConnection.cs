namespace BackendPlatform.Service;

/// <summary>
/// Carries requests to the backend service: over HTTP in the real game, by a direct call in tests. It speaks in types of the
/// base library only, so that it can lead from one test peer to another.
/// </summary>
public interface IBackendConnection
{
    /// <summary>
    /// Tells the name of the backend that answers, for which the player's ids are made. From any thread; null with a sentence when nobody
    /// answers.
    /// </summary>
    void Identify(Action<string?, string> onIdentified) => onIdentified("", "");

    /// <param name="path">"client/Matchmake", "server/StartServer"</param>
    /// <param name="credential">The session ticket of a player, or the key of a game server; null where none is needed yet.</param>
    /// <param name="body">The request as JSON, see <see cref="ServiceJson"/>.</param>
    /// <param name="onAnswer">
    /// Called exactly once, from any thread. True with the answer's envelope as JSON, which may hold an error; false with a
    /// sentence when no answer came.
    /// </param>
    void Send(string path, string? credential, string body, Action<bool, string> onAnswer);
}
