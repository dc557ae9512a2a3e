using System.Numerics;

namespace Game;

/// <summary>
/// Draws rocks and trees only near the point that the local player watches. They are sorted into a grid of square containers when the
/// arena starts, and nothing is done until that point enters another container.
/// </summary>
[CallOrder(late: 80)] // after the camera has moved
public sealed class SceneCuller : Component
{
    /// <summary>The side of a container in units.</summary>
    public float containerSize = 9;

    /// <summary>
    /// How many containers are drawn on each side of the watched one. Together they must reach beyond the widest picture, or things
    /// appear within it.
    /// </summary>
    public int visibleContainerRange = 3;

    private static readonly int _culledLayers = Layers.Mask(Layers.block, Layers.localHoming, Layers.lowBlock);

    private readonly LocalPlayerFollower _player = new();
    private List<MeshRenderer>?[,] _renderers = new List<MeshRenderer>?[0, 0];
    private Bounds _bounds;

    /// <summary>The containers that are drawn; null for none.</summary>
    private IntRect? _previousRect;

    protected override void OnCreate() => _player.Begin();

    protected override void OnStart()
    {
        if (NetworkTransportManager.state == NetworkTransportManagerState.Server)
            return; // nobody watches, and the bounds of all models would take long
        var found = new List<MeshRenderer>();
        Scenes.FindAll(found);
        found.RemoveAll(static renderer => (Layers.Mask(renderer.sceneObject.layer) & _culledLayers) == 0);
        _bounds = GetGridBounds(found);
        _renderers = new List<MeshRenderer>?[
            Maths.RoundToInt(_bounds.size.X / containerSize) + 1,
            Maths.RoundToInt(_bounds.size.Y / containerSize) + 1
        ];
        foreach (var renderer in found)
        {
            var rect = GetContainerRange(renderer.bounds);
            for (int x = rect.xMin; x <= rect.xMax; x++)
            for (int y = rect.yMin; y <= rect.yMax; y++)
                (_renderers[x, y] ??= []).Add(renderer);
            renderer.enabled = false;
        }
    }

    /// <summary>Without a culler everything is drawn.</summary>
    protected override void OnRemove()
    {
        _player.End();
        foreach (var renderers in _renderers)
            SetVisible(renderers, true);
    }

    protected override void OnLateUpdate()
    {
        if (_player.controller is not { } controller)
            return;
        var rect = GetContainerRange(controller.player.position);
        if (rect == _previousRect)
            return;
        Show(_previousRect, visible: false);
        Show(rect, visible: true);
        _previousRect = rect;
    }

    protected override void OnEditorDraw()
    {
        if (_previousRect is not { } rect)
            return;
        Vector3 min = _bounds.min + new Vector3(rect.xMin, rect.yMin, 0) * containerSize,
            max = _bounds.min + new Vector3(rect.xMax + 1, rect.yMax + 1, 0) * containerSize;
        EditorView.color = new(0, 1, 0);
        EditorView.DrawLine(min, min with { X = max.X });
        EditorView.DrawLine(min with { X = max.X }, max);
        EditorView.DrawLine(max, max with { X = min.X });
        EditorView.DrawLine(max with { X = min.X }, min);
    }

    /// <summary>The grid reaches to whole containers, and always contains the middle of the world.</summary>
    private Bounds GetGridBounds(List<MeshRenderer> renderers)
    {
        Vector3 min = default,
            max = default;
        foreach (var renderer in renderers)
        {
            min = Vector3.Min(min, renderer.bounds.min);
            max = Vector3.Max(max, renderer.bounds.max);
        }
        return Bounds.Between(
            new(MathF.Floor(min.X / containerSize) * containerSize, MathF.Floor(min.Y / containerSize) * containerSize, 0),
            new(MathF.Ceiling(max.X / containerSize) * containerSize, MathF.Ceiling(max.Y / containerSize) * containerSize, 0)
        );
    }

    private IntVector2 GetContainer(Vector2 position)
    {
        var place = (position - _bounds.min.AsVector2()) / containerSize;
        return new((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
    }

    private IntRect GetContainerRange(Bounds box)
    {
        IntVector2 min = GetContainer(box.min.AsVector2()),
            max = GetContainer(box.max.AsVector2());
        return new(min.x, max.x, min.y, max.y);
    }

    /// <summary>The containers to draw from a position; null when it is far outside of the grid.</summary>
    private IntRect? GetContainerRange(Vector2 position)
    {
        var middle = GetContainer(position);
        int xMin = Math.Max(middle.x - visibleContainerRange, 0),
            xMax = Math.Min(middle.x + visibleContainerRange, _renderers.GetLength(0) - 1),
            yMin = Math.Max(middle.y - visibleContainerRange, 0),
            yMax = Math.Min(middle.y + visibleContainerRange, _renderers.GetLength(1) - 1);
        return xMin <= xMax && yMin <= yMax ? new(xMin, xMax, yMin, yMax) : null;
    }

    private void Show(IntRect? containers, bool visible)
    {
        if (containers is not { } rect)
            return;
        for (int x = rect.xMin; x <= rect.xMax; x++)
        for (int y = rect.yMin; y <= rect.yMax; y++)
            SetVisible(_renderers[x, y], visible);
    }

    private static void SetVisible(List<MeshRenderer>? renderers, bool visible)
    {
        if (renderers is null)
            return;
        foreach (var renderer in renderers)
            if (renderer != null)
                renderer.enabled = visible;
    }
}
