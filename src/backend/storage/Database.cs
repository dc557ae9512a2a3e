using Microsoft.Data.Sqlite;

namespace Backend;

/// <summary>The one file with all that players have and did. Only one operation at a time uses it, in one transaction.</summary>
internal sealed class Database : IDisposable
{
    // Results of SQLite
    private const int corrupt = 11;
    private const int notDatabase = 26;

    /// <summary>If somebody else writes to the file, a request fails rather than hold up all others.</summary>
    private const int timeoutSeconds = 1;

    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _commands = [];

    private Database(SqliteConnection connection) => _connection = connection;

    /// <summary>Opens or makes the file. A file that it cannot work with stays as it is, and the problem says what to do.</summary>
    public static Database? Open(string file, out string problem)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = file,
                Pooling = false,
                DefaultTimeout = timeoutSeconds,
            }.ToString()
        );
        var database = new Database(connection);
        try
        {
            connection.Open();
            problem = database.Prepare(file);
        }
        catch (SqliteException exception)
        {
            Log.Warning("Players' File Not Opened: " + exception.Message);
            problem = exception.SqliteErrorCode is notDatabase or corrupt ? DescribeDamage(file) : $"{file} cannot be written.";
        }
        if (problem == "")
            return database;
        database.Dispose();
        return null;
    }

    public void Dispose()
    {
        foreach (var command in _commands.Values)
            command.Dispose();
        _connection.Dispose();
    }

    /// <summary>Changes rows, and answers how many. Values stand for $1, $2 and so on.</summary>
    public int Run(string sql, params ReadOnlySpan<object?> values) => Prepare(sql, values).ExecuteNonQuery();

    /// <summary>The first column of the first row; the type's default without a row.</summary>
    public T? Get<T>(string sql, params ReadOnlySpan<object?> values)
    {
        using var reader = Prepare(sql, values).ExecuteReader();
        return reader.Read() && !reader.IsDBNull(0) ? reader.GetFieldValue<T>(0) : default;
    }

    public List<T> List<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        var rows = new List<T>();
        using var reader = Prepare(sql, values).ExecuteReader();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = _connection.CreateCommand();
            command.CommandText = sql;
            _commands[sql] = command;
        }
        command.Parameters.Clear();
        for (int i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue("$" + (i + 1), values[i] ?? DBNull.Value);
        return command;
    }

    /// <summary>Checks the file before anything writes to it. Empty when all is well.</summary>
    private string Prepare(string file)
    {
        int version = Get<int>("PRAGMA user_version");
        if (version > Schema.version)
            return $"{file} is from a newer version of the game. Update the game, or move the file away.";
        var damage = Get<string>("PRAGMA quick_check(1)");
        if (damage != "ok")
            return DescribeDamage(file);
        _connection.CreateFunction("look_of", static (string name) => Names.GetLook(name));
        // Also finds out whether the file can be written.
        Run("BEGIN IMMEDIATE");
        Schema.Upgrade(this, version);
        Run($"PRAGMA user_version = {Schema.version}");
        Run("COMMIT");
        Run("PRAGMA journal_mode = wal");
        Run("PRAGMA synchronous = full");
        return "";
    }

    private static string DescribeDamage(string file) => $"{file} is damaged. Restore a backup, or move the file away.";
}
