using System.Text.Json;
using System.Text.Json.Serialization;

namespace Backend;

/// <summary>Loads the accounts that an operation touches, and stores those that it changed.</summary>
/// <param name="limits">Corrects loaded accounts; null to read them as they are stored.</param>
internal sealed class Accounts(Database database, TimerLimits? limits = null)
{
    private static readonly JsonSerializerOptions _format = new()
    {
        IncludeFields = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
    };

    private readonly Dictionary<string, (Account account, string data)> _loaded = [];

    public Account? Find(string id)
    {
        if (_loaded.TryGetValue(id, out var known))
            return known.account;
        var rows = database.List(
            "SELECT name, data FROM accounts WHERE id = $1",
            static row => (name: row.IsDBNull(0) ? null : row.GetString(0), data: row.GetString(1)),
            id
        );
        if (rows.Count == 0)
            return null;
        var (name, data) = rows[0];
        var account = JsonSerializer.Deserialize<Account>(data, _format)!;
        account.id = id;
        account.name = name;
        limits?.Apply(account);
        _loaded[id] = (account, data);
        return account;
    }

    public Account Create()
    {
        var account = new Account { id = Secrets.MakePlayerId() };
        database.Run("INSERT INTO accounts (id, data) VALUES ($1, '')", account.id);
        _loaded[account.id] = (account, "");
        return account;
    }

    /// <summary>False when somebody else has a name that looks like this one.</summary>
    public bool Rename(Account account, string name, string look)
    {
        if (database.Get<string>("SELECT id FROM accounts WHERE name_key = $1", look) is { } owner && owner != account.id)
            return false;
        database.Run("UPDATE accounts SET name = $1, name_key = $2 WHERE id = $3", name, look, account.id);
        account.name = name;
        return true;
    }

    /// <summary>What others see of a player whose account need not be loaded.</summary>
    public string GetShownName(string id) => database.Get<string>("SELECT name FROM accounts WHERE id = $1", id) ?? Account.nameless;

    public void StoreChanges()
    {
        foreach (var (account, stored) in _loaded.Values)
        {
            var data = JsonSerializer.Serialize(account, _format);
            if (data != stored)
                database.Run("UPDATE accounts SET data = $1 WHERE id = $2", data, account.id);
        }
    }

    /// <summary>After each operation: the next one loads anew.</summary>
    public void Forget() => _loaded.Clear();
}
