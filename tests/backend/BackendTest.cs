using BackendPlatform.Service;

namespace Tests.BackendTests;

/// <summary>What tests of the backend share: one backend with a small catalogue, players and game servers.</summary>
public abstract class BackendTest
{
    protected LocalBackend backend = null!;

    [SetUp]
    public void StartBackend() => backend = new();

    [TearDown]
    public void StopBackend() => backend.Dispose();

    /// <summary>Logs in with a device id that the name makes, and makes the account when there is none.</summary>
    protected LoginAnswer LogIn(string name = "Ada") => Answered(TryLogIn(name));

    protected ServiceEnvelope<LoginAnswer> TryLogIn(string name, bool createAccount = true) =>
        backend.Ask<LoginAnswer>(
            "client/LoginWithCustomID",
            null,
            new LoginRequest
            {
                titleId = LocalBackend.titleId,
                customId = GetDeviceId(name),
                createAccount = createAccount,
            }
        );

    protected static string GetDeviceId(string name) => name.PadRight(16, '-');

    protected TAnswer AskAs<TAnswer>(LoginAnswer player, string operation, object request) =>
        Answered(TryAs<TAnswer>(player, operation, request));

    protected ServiceEnvelope<TAnswer> TryAs<TAnswer>(LoginAnswer player, string operation, object request) =>
        backend.Ask<TAnswer>("client/" + operation, player.sessionTicket, request);

    protected TAnswer AskAsServer<TAnswer>(string operation, object request) => Answered(TryAsServer<TAnswer>(operation, request));

    protected ServiceEnvelope<TAnswer> TryAsServer<TAnswer>(string operation, object request) =>
        backend.Ask<TAnswer>("server/" + operation, LocalBackend.serverKey, request);

    /// <summary>A game server that takes players, and its lobby.</summary>
    protected string StartServer(int port = 7778, string region = "Local", params string[] players)
    {
        var lobbyId = AskAsServer<StartServerAnswer>("StartServer", new Nothing()).lobbyId;
        KeepAlive(lobbyId, port, region, players);
        return lobbyId;
    }

    protected void KeepAlive(string lobbyId, int port = 7778, string region = "Local", params string[] players) =>
        AskAsServer<Nothing>(
            "KeepAlive",
            new KeepAliveRequest
            {
                lobbyId = lobbyId,
                buildVersion = LocalBackend.version,
                gameMode = "Standard",
                port = port,
                tags = new() { ["CustomRegion"] = region, ["Map"] = "Map_02" },
                playerIds = [.. players],
            }
        );

    protected static T Answered<T>(ServiceEnvelope<T> envelope)
    {
        Assert.That(envelope.error?.message, Is.Null);
        return envelope.answer!;
    }
}
