namespace BackendPlatform.Service;

/// <summary>
/// The backend service over HTTP. A request is a POST of JSON to its path, "/client/Matchmake". Its credential stands in the
/// header "Authorization: Bearer ...". Status 200 brings the envelope, also around an error; any other status has none.
/// </summary>
public static class ServiceHttp
{
    public const int defaultPort = 7780;

    /// <summary>GET: a <see cref="HelloAnswer"/> without envelope, by which a game knows its own backend.</summary>
    public const string helloPath = "/hello";

    /// <summary>
    /// GET: an answer without end. Each game keeps one open at a backend that a game started: it ends 2 seconds after the last
    /// one closed, or after 30 seconds without a first one. A backend that somebody started by hand has no such path, and for requests
    /// without the <see cref="gameHeader"/> none has.
    /// </summary>
    public const string attendPath = "/attend";

    /// <summary>Says that a game asks. Web pages cannot send it to other computers without their consent.</summary>
    public const string gameHeader = "X-Skirmora-Game";
}

public sealed class HelloAnswer
{
    public string titleId = "";
    public string version = "";

    // Only in the answer to a question with a challenge, see BackendProof.
    public byte[]? publicKey;
    public byte[]? signature;
}
