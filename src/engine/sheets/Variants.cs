namespace Engine;

/// <summary>
/// Resolves templates and variants in the syntax tree, before any object is created: merges the original's nodes with those
/// of the variant. The result has no templates and removals left. Unchanged nodes are shared with the original.
/// </summary>
internal sealed class Variants(SheetItems items, SheetTypes types, SheetErrors errors)
{
    private readonly Dictionary<SheetNode, SheetNode> _resolved = [];
    private readonly HashSet<SheetNode> _open = [];

    public SheetNode Resolve(SheetNode item)
    {
        if (_resolved.TryGetValue(item, out var known))
            return known;
        _open.Add(item);
        var resolved = ResolveNode(item);
        _open.Remove(item);
        return _resolved[item] = resolved;
    }

    private SheetNode ResolveNode(SheetNode node) =>
        node.kind != NodeKind.Component && FindOriginal(node) is { } original ? PutOnTop(Resolve(original), node) : ResolveBelow(node);

    private SheetNode ResolveBelow(SheetNode node)
    {
        List<SheetNode>? changed = null;
        for (int i = 0; i < node.children.Count; i++)
        {
            var child = node.children[i];
            var resolved = child.kind == NodeKind.Removal ? null : ResolveNode(child);
            if (resolved is null)
                errors.Add(child.place, $"'{child.name}' can only go where a template brings it");
            if (resolved != child)
                changed ??= node.children[..i];
            if (resolved is not null)
                changed?.Add(resolved);
        }
        return changed is null ? node : Make(node, node.from, node.fields, changed);
    }

    private static SheetNode Make(SheetNode like, string from, SheetField[] fields, List<SheetNode> children) =>
        new(like.kind, like.place)
        {
            name = like.name,
            from = from,
            fields = fields,
            children = children,
            lastLine = like.lastLine,
        };

    /// <summary>An object's original is a template, an item's is an item of its kind. An asset may name a type instead.</summary>
    private SheetNode? FindOriginal(SheetNode node)
    {
        var kind = node.isItem ? node.kind : NodeKind.Template;
        if (node.from == "" || (kind == NodeKind.Asset && types.Find(node.from, typeof(Asset)) is not null))
            return null;
        var paths = items.FindPaths(node.from, IsOfKind, SheetFile.GetFolder(node.place.file));
        if (paths is [var path] && !_open.Contains(items.byPath[path]))
            return items.byPath[path];
        errors.Add(
            node.place,
            paths switch
            {
                [_] => $"'{node.name}' would be made from itself",
                [] when kind == NodeKind.Asset => types.Explain(
                    node.from,
                    typeof(Asset),
                    "asset or type of asset",
                    items.GetNames(IsOfKind)
                ),
                [] => $"no {kind.ToString().ToLowerInvariant()} '{node.from}'" + NearestName.Suggest(node.from, items.GetNames(IsOfKind)),
                _ => $"'{node.from}' may be {string.Join(" or ", paths)}; write more of its path",
            }
        );
        return null;

        bool IsOfKind(string item) => items.byPath[item].kind == kind;
    }

    private SheetNode PutOnTop(SheetNode original, SheetNode own)
    {
        // Inherited children not matched yet: when two have the same name, each is matched once.
        var inherited = original.children.ToList<SheetNode?>();
        var children = original.children.ToList<SheetNode?>();
        foreach (var child in own.children)
        {
            int known = inherited.FindIndex(other => other is not null && IsMeant(other, child));
            if (known >= 0)
            {
                children[known] = Change(inherited[known]!, child);
                inherited[known] = null;
            }
            else if (child.kind != NodeKind.Removal)
                children.Add(ResolveNode(child));
            else
            {
                var names = original.children.Select(other => other.calledName);
                errors.Add(child.place, $"nothing called '{child.name}' to take away" + NearestName.Suggest(child.name, names));
            }
        }
        var from = original.kind is NodeKind.Asset or NodeKind.Component ? original.from : own.from;
        return Make(own, from, PutOnTop(original.fields, own.fields), [.. children.OfType<SheetNode>()]);
    }

    /// <summary>Null when the line removes the inherited node. An object made from another template replaces it.</summary>
    private SheetNode? Change(SheetNode inherited, SheetNode own)
    {
        if (own.kind == NodeKind.Removal)
            return null;
        bool isAnother = own.kind == NodeKind.Object && own.from != "" && own.from != inherited.from;
        return isAnother ? ResolveNode(own) : PutOnTop(inherited, own);
    }

    /// <summary>Whether a line of the variant changes this inherited node.</summary>
    private bool IsMeant(SheetNode inherited, SheetNode own) =>
        own.kind switch
        {
            NodeKind.Removal => inherited.calledName == own.name,
            NodeKind.Object => inherited.kind == NodeKind.Object && inherited.name == own.name,
            _ => inherited.kind == NodeKind.Component && inherited.name == own.name && IsSameType(inherited.from, own.from),
        };

    private bool IsSameType(string some, string other) =>
        some == other || (types.Find(some, typeof(Component)) is { } type && type == types.Find(other, typeof(Component)));

    private static SheetField[] PutOnTop(SheetField[] original, SheetField[] own)
    {
        if (own.Length == 0)
            return original;
        var merged = original.ToList();
        foreach (var field in own)
        {
            int known = merged.FindIndex(other => other.name == field.name);
            if (known < 0)
                merged.Add(field);
            else
                merged[known] = field with { value = PutOnTop(merged[known].value, field.value) };
        }
        return [.. merged];
    }

    /// <summary>Records are filled up, everything else is replaced.</summary>
    private static SheetValue PutOnTop(SheetValue original, SheetValue own)
    {
        if (original.kind != ValueKind.Record || own.kind != ValueKind.Record || (own.text != "" && own.text != original.text))
            return own;
        return new(ValueKind.Record, own.place) { text = original.text, fields = PutOnTop(original.fields, own.fields) };
    }
}
