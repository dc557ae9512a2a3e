namespace Engine;

/// <summary>The items of all sheets by their paths, which are folder and name.</summary>
internal sealed class SheetItems
{
    // The order of the paths numbers things on the wire: ordinal, so that it is the same on every machine.
    private readonly SortedDictionary<string, SheetNode> _byPath = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<string>> _pathsByName = [];

    public IReadOnlyDictionary<string, SheetNode> byPath => _byPath;

    public void Add(string folder, SheetNode item, SheetErrors errors)
    {
        var path = folder == "" ? item.name : folder + "/" + item.name;
        if (!_byPath.TryAdd(path, item)) errors.Add(item.place, $"'{path}' stands already in {_byPath[path].place}");
        else if (_pathsByName.TryGetValue(item.name, out var paths)) paths.Add(path);
        else _pathsByName[item.name] = [path];
    }

    /// <summary>The paths that a name, or more of a path, may mean. A whole path means nothing else.</summary>
    public List<string> FindPaths(string name, Predicate<string> fits)
    {
        if (_byPath.ContainsKey(name) && fits(name)) return [name];
        if (!_pathsByName.TryGetValue(name[(name.LastIndexOf('/') + 1)..], out var paths)) return [];
        return paths.FindAll(path => (path.Length == name.Length || path.EndsWith("/" + name, StringComparison.Ordinal)) && fits(path));
    }

    public IEnumerable<string> GetNames(Predicate<string> fits) =>
        _pathsByName.Where(entry => entry.Value.Exists(fits)).Select(entry => entry.Key);
}
