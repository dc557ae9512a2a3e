namespace UIDesigner;

/// <summary>Finds all assets of a type by name, without their folder. When two share a name, the first one wins.</summary>
public abstract class AssetsByName<T>
    where T : Asset
{
    private readonly Dictionary<string, T> _lists = [];

    protected AssetsByName(string duplicateWarning)
    {
        foreach (var asset in Resources.LoadAll<T>())
            if (!_lists.TryAdd(asset.name, asset))
                Log.Warning(duplicateWarning + asset.name);
    }

    /// <summary>Null when there is no asset of that name.</summary>
    public T? this[string? name] => name is null ? null : _lists.GetValueOrDefault(name);

    /// <summary>False once content has been opened again, which makes these assets stale.</summary>
    internal bool isCurrent
    {
        get
        {
            foreach (var (_, asset) in _lists)
                return Resources.Load<T>(asset.path) == asset;
            return false;
        }
    }
}
