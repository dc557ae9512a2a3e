using System.Text.Json;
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

    /// <summary>Calls a function of the economy: the text of "success", or null when it was refused.</summary>
    protected string? Call(LoginAnswer player, string function, string? arguments = null)
    {
        var request = new ScriptRequest { functionName = function, functionParameter = arguments == null ? null : Parse(arguments) };
        var answer = AskAs<ScriptAnswer>(player, "ExecuteCloudScript", request);
        Assert.That(answer.error?.message, Is.Null);
        return answer.functionResult!.Value.TryGetProperty("success", out var success) ? success.GetString() : null;
    }

    /// <summary>The same, read as JSON.</summary>
    protected JsonElement CallAndRead(LoginAnswer player, string function, string? arguments = null) =>
        Parse(Call(player, function, arguments) ?? throw new AssertionException(function + " was refused"));

    /// <summary>What a game server gives a player who is on it.</summary>
    protected ServiceEnvelope<TAnswer> Grant<TAnswer>(string operation, LoginAnswer player, int stars = 0)
    {
        var lobby = StartServer();
        backend.Admit(lobby, player.playerId);
        var password = AskAsServer<TitleDataAnswer>("GetTitleData", new Nothing()).data["scriptPassword"];
        return TryAsServer<TAnswer>(
            operation,
            new PlayerRequest
            {
                lobbyId = lobby,
                playerId = player.playerId,
                password = password,
                stars = stars,
            }
        );
    }

    protected Dictionary<string, int> GetBalances(LoginAnswer player) =>
        AskAs<InventoryAnswer>(player, "GetUserInventory", new Nothing()).virtualCurrency;

    protected Dictionary<string, int?> GetItems(LoginAnswer player) =>
        AskAs<InventoryAnswer>(player, "GetUserInventory", new Nothing())
            .inventory.ToDictionary(static item => item.itemId, static item => item.remainingUses);

    protected static JsonElement Parse(string json) => JsonSerializer.Deserialize<JsonElement>(json);

    protected static T Answered<T>(ServiceEnvelope<T> envelope)
    {
        Assert.That(envelope.error?.message, Is.Null);
        return envelope.answer!;
    }

    /// <summary>What a game server reports of a kill.</summary>
    protected void Kill(string lobby, string destroyerId, string destroyedId) =>
        AskAsServer<Nothing>(
            "WriteTitleEvent",
            new TitleEventRequest
            {
                lobbyId = lobby,
                eventName = "Tank_Destroyed",
                body = Parse($$$"""{"Destroyed_Tank":{"User_Id":"{{{destroyedId}}}"},"Tank_Destroyer":{"User_Id":"{{{destroyerId}}}"}}"""),
            }
        );
}
