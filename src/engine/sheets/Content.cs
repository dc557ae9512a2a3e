using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// Everything that a set of sheets defines. Assets and templates are created at once and shared by all references; scenes
/// are created anew whenever they are opened.
/// </summary>
internal sealed class Content
{
    public readonly SheetErrors errors = new();
    public readonly SheetTypes types;
    public readonly SheetItems items = new();
    public readonly Variants variants;

    /// <summary>By their names, in ordinal order.</summary>
    public readonly SortedDictionary<string, SheetFile> files = new(StringComparer.Ordinal);

    /// <summary>The assets and the roots of the templates, by their paths.</summary>
    public readonly Dictionary<string, EngineObject> made = [];

    private readonly string? _folder;
    private readonly Dictionary<Asset, SheetNode> _unreadAssets = [];

    /// <summary>The folder holds the files that assets name; without it nobody checks that they exist.</summary>
    public Content(SheetTypes types, IEnumerable<SheetFile> files, string? folder = null)
    {
        this.types = types;
        _folder = folder;
        variants = new(items, types, errors);
        foreach (var file in files)
            this.files.Add(file.name, file);
        foreach (var file in this.files.Values)
        {
            errors.Add(file.errors);
            foreach (var item in file.items)
                items.Add(file.folder, item, errors);
        }
        MakeItems();
    }

    /// <summary>A hash of all sheets that ignores the kind of line break.</summary>
    public string hash
    {
        get
        {
            using var sum = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
            foreach (var file in files.Values)
                sum.AppendData(Encoding.UTF8.GetBytes($"{file.name}\0{file.text.ReplaceLineEndings("\n")}\0"));
            return Convert.ToHexStringLower(sum.GetHashAndReset().AsSpan(0, 8));
        }
    }

    public T? Load<T>(string path)
        where T : class => Load(path, typeof(T)) as T;

    public EngineObject? Load(string path, Type type) => TreeNames.Fit(made.GetValueOrDefault(path), type, out _);

    public List<T> LoadAll<T>(string folder)
        where T : class
    {
        var found = new List<T>();
        var start = folder == "" ? "" : folder + "/";
        foreach (var path in items.byPath.Keys)
            if (path.StartsWith(start, StringComparison.Ordinal) && Load<T>(path) is { } fitting)
                found.Add(fitting);
        return found;
    }

    /// <summary>The path of a scene by its name or more of the path; null when there is none, or more than one.</summary>
    public string? FindScene(string name) =>
        items.FindPaths(name, path => items.byPath[path].kind == NodeKind.Scene) is [var only] ? only : null;

    /// <summary>An item's lines, merged with those of the templates and assets it is made from.</summary>
    public SheetNode GetLines(string path) => variants.Resolve(items.byPath[path]);

    /// <summary>Null when there is no such scene. Adds the scene's mistakes to the errors.</summary>
    public List<SceneObject>? MakeScene(string name)
    {
        if (FindScene(name) is not { } path)
            return null;
        var tree = new SheetTree(this, items.byPath[path]);
        tree.MakeObjects();
        tree.ReadFields();
        return tree.roots;
    }

    public List<string> ListScenes() => [.. items.byPath.Where(item => item.Value.kind == NodeKind.Scene).Select(item => item.Key)];

    /// <summary>Creates every scene once and drops it, only to find its mistakes.</summary>
    public void CheckScenes()
    {
        foreach (var (path, item) in items.byPath)
            if (item.kind == NodeKind.Scene)
                MakeScene(path);
    }

    /// <summary>Resolves a name: to the nearest match in the tree, else to a template or an asset.</summary>
    /// <param name="doubt">The message when the name is ambiguous, else null.</param>
    public EngineObject? Find(string name, Type type, LookupScope from, out string? doubt)
    {
        doubt = null;
        if (from.names is not null && !typeof(Asset).IsAssignableFrom(type))
        {
            var near = from.names.Find(from.owner!, name, type, out var rival);
            if (rival is not null)
                doubt = $"'{name}' may be {GetPath(near!)} or {GetPath(rival)}; write more of its path, or name one";
            if (near is not null)
                return rival is null ? near : null;
        }
        var paths = items.FindPaths(name, path => Load(path, type) is not null, from.folder);
        if (paths is [var path])
        {
            if (made[path] is Asset asset)
                ReadFields(asset);
            return Load(path, type);
        }
        if (paths.Count > 0)
            doubt = $"'{name}' may be {string.Join(" or ", paths)}; write more of its path";
        return null;
    }

    /// <summary>
    /// Turns a path relative to the sheet into one relative to the content folder. Null when the file is missing, unless it lies in a
    /// folder of generated files: making them needs the content.
    /// </summary>
    public string? FindFile(SheetValue value, SheetScope scope)
    {
        var folder = SheetFile.GetFolder(value.place.file);
        var file = folder == "" ? value.text : folder + "/" + value.text;
        bool isGenerated = file.Contains("/baked/", StringComparison.Ordinal);
        if (_folder is null || isGenerated || File.Exists(Path.Combine(_folder, file)))
            return file;
        var around = Path.GetDirectoryName(Path.Combine(_folder, file))!;
        var beside = Directory.Exists(around) ? Directory.GetFiles(around).Select(path => Path.GetFileName(path)) : [];
        scope.Error(value, $"no file '{value.text}'" + NearestName.Suggest(Path.GetFileName(value.text), beside));
        return null;
    }

    private void MakeItems()
    {
        var trees = new List<SheetTree>();
        foreach (var (path, item) in items.byPath)
            if (item.kind == NodeKind.Asset)
                MakeAsset(path, item);
            else if (item.kind == NodeKind.Template)
            {
                var tree = new SheetTree(this, item);
                tree.MakeObjects();
                made[path] = tree.roots[0];
                trees.Add(tree);
            }
        foreach (var asset in _unreadAssets.Keys.ToList())
            ReadFields(asset);
        foreach (var tree in trees)
            tree.ReadFields();
    }

    private void MakeAsset(string path, SheetNode item)
    {
        var lines = variants.Resolve(item);
        if (types.Find(lines.from, typeof(Asset)) is not { } type)
        {
            if (item.from == "")
                errors.Add(item.place, $"an asset names its type, as in asset {item.name} : Material");
            return;
        }
        var asset = (Asset)FieldPlan.Of(type).Make();
        asset.name = item.name;
        asset.path = path;
        made[path] = asset;
        _unreadAssets[asset] = item;
    }

    /// <summary>Runs early when another asset's field reads this one.</summary>
    private void ReadFields(Asset asset)
    {
        if (!_unreadAssets.Remove(asset, out var item))
            return;
        var plan = FieldPlan.Of(asset.GetType());
        plan.Read(variants.Resolve(item).fields, asset, new(this, item));
        // With a faulty field, such as misspelt notes, a tune would also lack them.
        if (Finish(asset, isComplete: true) is { } mistake && !errors.Concern(item))
            errors.Add(item.place, mistake.text, item);
    }

    /// <summary>Tells an asset or component and its records that their fields are set. Returns what is wrong with them, or null.</summary>
    /// <param name="isComplete">Otherwise nobody asks whether its fields fit together.</param>
    public static SheetMistake? Finish(EngineObject made, bool isComplete)
    {
        try
        {
            FieldPlan.Of(made.GetType()).VisitRecords(made, static record => (record as IAuthoredRecord)?.OnAfterDeserialize());
            (made as Asset)?.OnAfterDeserialize();
            (made as Component)?.OnAfterDeserialize();
            return isComplete ? (made as IAuthoredCheck)?.FindMistake() : null;
        }
        catch (Exception exception) // from a type that cannot use these values; report where in the sheet
        {
            return new(made, $"{made.GetType().Name} cannot use its values: {exception.Message}");
        }
    }

    /// <summary>The error message for an unknown name. Slow, because it looks for similar ones.</summary>
    public string ExplainMissing(string name, Type type, LookupScope from)
    {
        var kind = SheetTypes.GetName(type);
        var other = from.names?.Find(from.owner!, name, typeof(EngineObject), out _);
        other ??= items.FindPaths(name, made.ContainsKey).Select(path => made[path]).FirstOrDefault();
        if (other is SceneObject)
            return $"'{name}' has no {kind}";
        if (other is not null)
            return $"'{name}' is a {SheetTypes.GetName(other.GetType())}, not a {kind}";
        var near = from.names?.GetNames(type) ?? [];
        return $"no {kind} named '{name}'" + NearestName.Suggest(name, near.Concat(items.GetNames(path => Load(path, type) is not null)));
    }

    private static string GetPath(EngineObject thing)
    {
        var name = thing is Component component ? TreeNames.GetName(component) : thing.name;
        return string.Join('/', TreeNames.GetNamesAbove(thing).Reverse().Append(name));
    }
}
