using Engine;
using Game;

namespace App;

/// <summary>
/// The recipe's own lines for placed objects. Copying them keeps the links to templates, and none of the components runs during the bake.
/// Only the meshes and outlines that the bake has built are added to them.
/// </summary>
internal sealed class PlacedObjectLines(ArenaRecipe recipe)
{
    private const int indentation = 2;

    /// <summary>The built meshes, to be saved beside the scene.</summary>
    public readonly List<Mesh> meshes = [];

    /// <summary>Lines to insert, by the number of the line before them.</summary>
    private readonly Dictionary<int, List<string>> _added = [];
    private readonly List<IBakedShape> _shapes = [];

    public List<string> Write()
    {
        var item = Resources.content.items.byPath.Values.First(item =>
            item.name == recipe.sceneObject.name && item.kind == NodeKind.Template
        );
        var source = File.ReadAllLines(Resources.GetPath(item.place.file));
        var lines = new List<string>();
        foreach (var placed in recipe.placedObjects)
        {
            var node = item.children.Find(node => node.kind == NodeKind.Object && node.name == placed.name)!;
            int end = FindEnd(node, item, item.lastLine);
            AddShapes(node, end, placed);
            for (int line = node.place.line; line <= end; line++)
            {
                lines.Add(source[line - 1]);
                lines.AddRange(_added.GetValueOrDefault(line, []));
            }
        }
        return lines;
    }

    private void AddShapes(SheetNode node, int end, SceneObject placed)
    {
        if (!HasShapes(placed))
            return;
        int indent = node.children.Count > 0 ? GetIndent(node.children[0]) : GetIndent(node) + indentation;
        foreach (var (component, fields) in DescribeShape(placed))
            if (node.children.Find(child => child.kind == NodeKind.Component && child.calledName == component) is { } written)
                Add(FindEnd(written, node, end), GetIndent(written) + 2 * indentation, fields);
            else
                Add(node.children.Count > 0 ? node.children[0].place.line - 1 : end, indent, $"+ {component}  {fields}");

        var objects = node.children.FindAll(static child => child.kind == NodeKind.Object);
        for (int i = 0; i < placed.transform.childCount; i++)
        {
            var child = placed.transform.GetChild(i).sceneObject;
            if (objects.Find(node => node.name == child.name) is { } written)
            {
                objects.Remove(written);
                AddShapes(written, FindEnd(written, node, end), child);
            }
            else
                AddInherited(child, end, indent);
        }
    }

    /// <summary>Writes an object that comes from a template, to override what the bake has built.</summary>
    private void AddInherited(SceneObject child, int after, int indent)
    {
        if (!HasShapes(child))
            return;
        Add(after, indent, $"\"{child.name}\"");
        foreach (var (component, fields) in DescribeShape(child))
            Add(after, indent + indentation, $"+ {component}  {fields}");
        for (int i = 0; i < child.transform.childCount; i++)
            AddInherited(child.transform.GetChild(i).sceneObject, after, indent + indentation);
    }

    private List<(string component, string fields)> DescribeShape(SceneObject placed)
    {
        var found = new List<(string, string)>();
        if (placed.GetComponent<IBakedShape>() is not { } shape || placed.GetComponent<MeshRenderer>()?.mesh is not { } mesh)
            return found;
        meshes.Add(mesh);
        mesh.name = $"{recipe.arena}_Shape{meshes.Count}";
        found.Add((nameof(MeshRenderer), $"mesh={mesh.name}"));
        if (shape is Rock)
            found.Add((nameof(PolygonCollider), "path=" + Describe(placed.GetComponent<PolygonCollider>()!.path)));
        return found;
    }

    private static string Describe(object value)
    {
        var writer = new SheetWriter(Resources.content, Arenas.folder);
        writer.AppendValue(value, value.GetType());
        return writer.ToString().ReplaceLineEndings(" ");
    }

    private bool HasShapes(SceneObject placed)
    {
        placed.GetComponentsBelow(_shapes);
        bool any = _shapes.Count > 0;
        _shapes.Clear();
        return any;
    }

    private void Add(int after, int indent, string text)
    {
        if (!_added.TryGetValue(after, out var lines))
            _added[after] = lines = [];
        lines.Add(new string(' ', indent) + text);
    }

    private static int GetIndent(SheetNode node) => node.place.column - 1;

    /// <summary>The line before the next node.</summary>
    private static int FindEnd(SheetNode node, SheetNode parent, int parentEnd)
    {
        int next = parent.children.IndexOf(node) + 1;
        return next < parent.children.Count ? parent.children[next].place.line - 1 : parentEnd;
    }
}
