namespace Game;

/// <summary>A spreadsheet with keys in its first row and column. When several rows or columns share a key, the first one wins.</summary>
public sealed class KeyedSpreadsheet : Spreadsheet, IAuthoredRecord
{
    /// <summary>A new list on each call.</summary>
    public List<string> rowKeys => [.. GetRowKeys().Keys];
    public List<string> columnKeys => [.. GetColumnKeys().Keys];

    /// <summary>A cell; null when either key is unknown.</summary>
    public string? this[string rowKey, string columnKey] =>
        GetRowKeys().TryGetValue(rowKey, out int row) && GetColumnKeys().TryGetValue(columnKey, out int column) ? this[row, column] : null;

    private Dictionary<string, int>? _rowKeys;
    private Dictionary<string, int>? _columnKeys;

    private KeyedSpreadsheet() { }

    public KeyedSpreadsheet(string data)
        : base(data) { }

    public bool ContainsRowKey(string key) => GetRowKeys().ContainsKey(key);

    public bool ContainsColumnKey(string key) => GetColumnKeys().ContainsKey(key);

    public void OnAfterDeserialize()
    {
        _rowKeys = null;
        _columnKeys = null;
    }

    private Dictionary<string, int> GetRowKeys() => _rowKeys ??= FindKeys(rows, row => this[row, 0]);

    private Dictionary<string, int> GetColumnKeys() => _columnKeys ??= FindKeys(columns, column => this[0, column]);

    private static Dictionary<string, int> FindKeys(int count, Func<int, string?> getKey)
    {
        var keys = new Dictionary<string, int>();
        for (int i = 1; i < count; i++)
            if (getKey(i) is { Length: > 0 } key && !keys.TryAdd(key, i))
                Log.Warning("Duplicate Key In Spreadsheet: " + key);
        return keys;
    }
}
