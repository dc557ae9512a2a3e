namespace UIDesigner;

/// <summary>All assets of a type, by their names alone. Of two with one name the first counts.</summary>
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

    /// <summary>None when there is no asset of that name.</summary>
    public T? this[string? name] => name is null ? null : _lists.GetValueOrDefault(name);

    /// <summary>False when the content was opened since.</summary>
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
