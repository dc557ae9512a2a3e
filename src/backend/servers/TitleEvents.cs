using System.Text.Json;

namespace Backend;

/// <summary>What game servers report of their matches. Kills between players count on the leaderboards.</summary>
internal sealed class TitleEvents(Database database, GameServers servers, Accounts accounts, Leaderboards leaderboards, Clock clock)
{
    private const int maxEvents = 100_000;
    private const string tankDestroyed = "Tank_Destroyed";

    public Result<Nothing> Write(TitleEventRequest request)
    {
        database.Run(
            "INSERT INTO events (time, name, body) VALUES ($1, $2, $3)",
            clock.now,
            request.eventName,
            request.body?.GetRawText() ?? ""
        );
        long number = database.Get<long>("SELECT last_insert_rowid()");
        database.Run("DELETE FROM events WHERE number <= $1", number - maxEvents);
        if (request.eventName == tankDestroyed && request.body is { } body)
            CountKill(request.lobbyId, body, number);
        return new Nothing();
    }

    private void CountKill(string lobbyId, JsonElement body, long number)
    {
        var destroyer = FindPlayer(lobbyId, body, "Tank_Destroyer");
        var destroyed = FindPlayer(lobbyId, body, "Destroyed_Tank");
        if (destroyer != null && destroyed != null && destroyer != destroyed)
            leaderboards.AddKill(destroyer, number);
    }

    /// <summary>Null unless the event names a player of that server.</summary>
    private Account? FindPlayer(string lobbyId, JsonElement body, string member) =>
        body.ValueKind == JsonValueKind.Object
        && body.TryGetProperty(member, out var tank)
        && tank.ValueKind == JsonValueKind.Object
        && tank.TryGetProperty("User_Id", out var id)
        && id.ValueKind == JsonValueKind.String
        && servers.HasAdmitted(lobbyId, id.GetString()!)
            ? accounts.Find(id.GetString()!)
            : null;
}
