using Microsoft.Data.Sqlite;

namespace Backend;

/// <summary>The one file with all that players have and did. Only one operation at a time uses it, in one transaction.</summary>
internal sealed class Database : IDisposable
{
    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _commands = [];

    private Database(SqliteConnection connection) => _connection = connection;

    /// <summary>Opens or makes the file. A file that it cannot work with stays as it is, and the problem says what to do.</summary>
    public static Database? Open(string file, out string problem)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        var database = new Database(connection);
        try
        {
            connection.Open();
            problem = database.Prepare(file);
        }
        catch (SqliteException exception)
        {
            problem =
                $"The players' file {file} cannot be used: {exception.Message.TrimEnd('.')}. Put a backup in its place, or move it away to begin anew.";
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
            return $"The players' file {file} was written by a newer version of the game. Install that version, or move the file away to begin anew.";
        var damage = Get<string>("PRAGMA quick_check(1)");
        if (damage != "ok")
            return $"The players' file {file} is damaged. Put a backup in its place, or move it away to begin anew.";
        // Also finds out whether the file can be written.
        Run("BEGIN IMMEDIATE");
        Schema.Upgrade(this, version);
        Run($"PRAGMA user_version = {Schema.version}");
        Run("COMMIT");
        Run("PRAGMA journal_mode = wal");
        Run("PRAGMA synchronous = full");
        return "";
    }
}
