namespace Backend;

/// <summary>The tables, as steps from one version of the file to the next. A step that was released never changes.</summary>
internal static class Schema
{
    private static readonly string[] _steps =
    [
        """
            CREATE TABLE accounts (id TEXT PRIMARY KEY, name TEXT, name_key TEXT UNIQUE, data TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE credentials (hash BLOB PRIMARY KEY, kind INTEGER NOT NULL, account TEXT NOT NULL) WITHOUT ROWID;
            CREATE INDEX credentials_of_account ON credentials (account, kind);
            CREATE TABLE tickets (number INTEGER PRIMARY KEY, hash BLOB NOT NULL UNIQUE, account TEXT NOT NULL, expires INTEGER NOT NULL);
            CREATE INDEX tickets_of_account ON tickets (account, number);
            CREATE TABLE invites (number INTEGER PRIMARY KEY, hash BLOB NOT NULL UNIQUE, account TEXT NOT NULL, expires INTEGER NOT NULL);
            CREATE INDEX invites_of_account ON invites (account, number);
            CREATE TABLE scores (
              board TEXT NOT NULL, period INTEGER NOT NULL, account TEXT NOT NULL, value INTEGER NOT NULL, reached INTEGER NOT NULL,
              PRIMARY KEY (board, period, account)
            ) WITHOUT ROWID;
            CREATE INDEX scores_by_rank ON scores (board, period, value DESC, reached);
            CREATE TABLE events (number INTEGER PRIMARY KEY, time INTEGER NOT NULL, name TEXT NOT NULL, body TEXT NOT NULL);
            """,
        // Players keep names that look like another one.
        "UPDATE OR IGNORE accounts SET name_key = look_of(name) WHERE name IS NOT NULL",
        """
            CREATE TABLE identity (key BLOB NOT NULL);
            ALTER TABLE credentials ADD COLUMN expires INTEGER NOT NULL DEFAULT 0;
            """,
        // Those that expire are ids which other backends may know.
        """
            DELETE FROM credentials WHERE expires != 0;
            ALTER TABLE credentials DROP COLUMN expires;
            """,
    ];

    public static int version => _steps.Length;

    /// <summary>Brings a file of an older version up to date, within the caller's transaction.</summary>
    public static void Upgrade(Database database, int from)
    {
        foreach (var step in _steps.AsSpan(from))
            database.Run(step);
    }
}
