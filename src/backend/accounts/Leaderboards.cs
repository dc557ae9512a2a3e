/*
 * Counts kills per board, period and account in the scores table, and lists the leaders of the
 * current period. AddKill writes and GetRows reads, and both number the period by Board.GetPeriod
 * from the same clock, so they agree on which rows are current. No step resets a board: when the
 * clock passes the end of a period its number grows by one, and the older rows no longer match.
 */
namespace Backend;

/// <summary>Who destroyed the most tanks of other players, today and this week.</summary>
internal sealed class Leaderboards(Database database, Clock clock)
{
    private const int maxRows = 100;

    /// <summary>The first day of 1970 was a Thursday, and weeks begin on Mondays.</summary>
    private const long firstMonday = 4 * Clock.day;

    private static readonly Board[] _boards = [new("Kills_Daily", Clock.day, 0), new("Kills_Weekly", 7 * Clock.day, firstMonday)];

    /// <param name="length">After which it begins anew.</param>
    /// <param name="begin">When one of its periods began.</param>
    private sealed record Board(string name, long length, long begin)
    {
        /// <summary>
        /// Whole division numbers the periods from zero. For the weekly board, days 4 to 10 after
        /// the start of 1970 give 0, and day 11 gives 1.
        /// </summary>
        public long GetPeriod(long time) => (time - begin) / length;

        /// <summary>
        /// The end is the first moment of the next period: weekly period 0 ends as day 11 begins,
        /// where GetPeriod already gives 1.
        /// </summary>
        public long GetEnd(long period) => (period + 1) * length + begin;
    }

    /// <param name="number">Grows from kill to kill: among equals the first one to get there leads.</param>
    public void AddKill(Account account, long number)
    {
        foreach (var board in _boards)
        {
            long period = board.GetPeriod(clock.now);
            // Only clears away this board's past periods. GetRows filters by period, so rows that
            // wait here for the next kill are not shown.
            database.Run("DELETE FROM scores WHERE board = $1 AND period < $2", board.name, period);
            database.Run(
                """
                INSERT INTO scores (board, period, account, value, reached)
                VALUES ($1, $2, $3, 1, $4)
                ON CONFLICT DO UPDATE SET value = value + 1, reached = excluded.reached
                """,
                board.name,
                period,
                account.id,
                number
            );
        }
    }

    public Result<LeaderboardAnswer> GetRows(LeaderboardRequest request)
    {
        var board = Array.Find(_boards, board => board.name == request.statisticName);
        if (board == null)
            return Refusal.Because("No Leaderboard Has This Name");
        if (request.maxResultsCount is < 1 or > maxRows || request.startPosition < 0)
            return Refusal.Because("Rows Out Of Range");
        long period = board.GetPeriod(clock.now);
        // The row reader below raises this once per row, so positions count from zero across
        // pages: a start of 20 numbers the rows 20, 21 and so on.
        int position = request.startPosition;
        var rows = database.List(
            """
            SELECT scores.account, accounts.name, scores.value FROM scores JOIN accounts ON accounts.id = scores.account
            WHERE board = $1 AND period = $2 ORDER BY value DESC, reached LIMIT $3 OFFSET $4
            """,
            row => new ServiceLeaderboardEntry
            {
                playerId = row.GetString(0),
                displayName = row.IsDBNull(1) ? Account.nameless : row.GetString(1),
                statValue = row.GetInt32(2),
                position = position++,
            },
            board.name,
            period,
            request.maxResultsCount,
            request.startPosition
        );
        return new LeaderboardAnswer { leaderboard = rows, nextReset = Clock.ToDate(board.GetEnd(period)) };
    }
}
