/*
 * Logs what game servers report and turns reported tank kills into leaderboard scores. Write
 * stores the event first, because the row number from that insert both bounds the log and goes to
 * the leaderboards with the kill. CountKill then matches both tanks to accounts in the reporting
 * lobby.
 */
using System.Text.Json.Serialization;

namespace Backend;

/// <summary>What game servers report of their matches. Kills between players count on the leaderboards.</summary>
internal sealed class TitleEvents(Database database, Accounts accounts, Leaderboards leaderboards, Clock clock)
{
    private const int maxEvents = 100_000;
    private const string tankDestroyed = "Tank_Destroyed";

    public Result<Nothing> Write(TitleEventRequest request)
    {
        // The column is NOT NULL, so a missing body is stored as empty text.
        var body = request.body?.GetRawText() ?? "";
        database.Run("INSERT INTO events (time, name, body) VALUES ($1, $2, $3)", clock.now, request.eventName, body);
        // Must follow the insert directly: SQLite answers with the connection's latest one.
        long number = database.Get<long>("SELECT last_insert_rowid()");
        // Number 100,005 deletes rows up to 5 and keeps 100,000; up to number 100,000 nothing
        // goes.
        database.Run("DELETE FROM events WHERE number <= $1", number - maxEvents);
        if (request.eventName == tankDestroyed)
            CountKill(request.lobbyId, ServiceJson.Read<Kill>(body), number);
        return new Nothing();
    }

    private void CountKill(string lobbyId, Kill? kill, long number)
    {
        var destroyer = FindPlayer(lobbyId, kill?.destroyer);
        var destroyed = FindPlayer(lobbyId, kill?.destroyed);
        // Destroying one's own tank scores nothing, nor does a kill with either player unknown.
        if (destroyer != null && destroyed != null && destroyer != destroyed)
            leaderboards.AddKill(destroyer, number);
    }

    /// <summary>Null unless that server has admitted the tank's player.</summary>
    private Account? FindPlayer(string lobbyId, TankOfPlayer? tank) =>
        tank?.userId is { } id && accounts.Find(id) is { } account && account.lobbyId == lobbyId ? account : null;

    /// <summary>What the leaderboards need of a tank's destruction.</summary>
    private sealed class Kill
    {
        [JsonPropertyName("Tank_Destroyer")]
        public TankOfPlayer? destroyer;

        [JsonPropertyName("Destroyed_Tank")]
        public TankOfPlayer? destroyed;
    }

    private sealed class TankOfPlayer
    {
        [JsonPropertyName("User_Id")]
        public string? userId;
    }
}
