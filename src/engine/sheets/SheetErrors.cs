namespace Engine;

/// <summary>Collects the mistakes of all sheets, to report them together.</summary>
internal sealed class SheetErrors
{
    private readonly List<(SheetError error, SheetNode? reader)> _found = [];

    public int count => _found.Count;

    /// <summary>The reader is the item that was being made when the mistake was found.</summary>
    public void Add(SheetPlace place, string text, SheetNode? reader = null) => _found.Add((new(place, text), reader));

    public void Add(SheetErrors others) => _found.AddRange(others._found);

    /// <summary>Whether any lies in this item, or was found while it was made.</summary>
    public bool Concern(SheetNode item) => _found.Exists(found => found.reader == item || item.Holds(found.error.place));

    /// <summary>
    /// Sorted by place, without duplicates. A template's lines are read again for each variant and use of it; an error that
    /// occurs only there names the item that was being read.
    /// </summary>
    /// <param name="known">The number of errors already reported, which are skipped.</param>
    public IReadOnlyList<SheetError> ToList(int known = 0)
    {
        var told = new List<SheetError>();
        foreach (var same in _found.Skip(known).GroupBy(found => found.error))
        {
            var reader = same.Any(found => found.reader is null || found.reader.Holds(same.Key.place)) ? null : same.First().reader;
            told.Add(reader is null ? same.Key : same.Key with { text = $"{same.Key.text} (read again for '{reader.name}')" });
        }
        return [.. told.OrderBy(error => error.place.file, StringComparer.Ordinal).ThenBy(error => (error.place.line, error.place.column))];
    }
}
