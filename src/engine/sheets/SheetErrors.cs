namespace Engine;

/// <summary>Collects the mistakes of all sheets, so that they are told together.</summary>
internal sealed class SheetErrors
{
    private readonly List<(SheetError error, SheetNode? reader)> _found = [];

    public int count => _found.Count;

    /// <summary>The reader is the item that was being made when the mistake was found.</summary>
    public void Add(SheetPlace place, string text, SheetNode? reader = null) => _found.Add((new(place, text), reader));

    public void Add(SheetErrors others) => _found.AddRange(others._found);

    /// <summary>
    /// In the order of their places. The lines of a template are read again for each variant and each use of it; what is
    /// wrong in them is told once, and what is wrong only there is told with the name of the reader.
    /// </summary>
    /// <param name="known">So many were told before.</param>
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
