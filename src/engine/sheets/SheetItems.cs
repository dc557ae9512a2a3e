namespace Engine;

/// <summary>An index of the items of all sheets by path (folder and name) and by name.</summary>
internal sealed class SheetItems
{
    // Network messages use the index in this order, so it is ordinal: the same on every machine.
    private readonly SortedDictionary<string, SheetNode> _byPath = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<string>> _pathsByName = [];

    public IReadOnlyDictionary<string, SheetNode> byPath => _byPath;

    public void Add(string folder, SheetNode item, SheetErrors errors)
    {
        var path = folder == "" ? item.name : folder + "/" + item.name;
        if (!_byPath.TryAdd(path, item))
            errors.Add(item.place, $"'{path}' stands already in {_byPath[path].place}");
        else if (_pathsByName.TryGetValue(item.name, out var paths))
            paths.Add(path);
        else
            _pathsByName[item.name] = [path];
    }

    /// <summary>
    /// The paths that end with a name or partial path. Of several matches the one in the given folder wins, then one that
    /// equals the name.
    /// </summary>
    public List<string> FindPaths(string name, Predicate<string> fits, string folder = "")
    {
        if (!_pathsByName.TryGetValue(name[(name.LastIndexOf('/') + 1)..], out var paths))
            return [];
        var found = paths.FindAll(path => IsEndOf(path, name) && fits(path));
        if (found.Count < 2)
            return found;
        if (found.Contains($"{folder}/{name}"))
            return [$"{folder}/{name}"];
        return found.Contains(name) ? [name] : found;
    }

    private static bool IsEndOf(string path, string name) =>
        path.EndsWith(name, StringComparison.Ordinal) && (path.Length == name.Length || path[^(name.Length + 1)] == '/');

    public IEnumerable<string> GetNames(Predicate<string> fits) =>
        _pathsByName.Where(entry => entry.Value.Exists(fits)).Select(entry => entry.Key);
}
