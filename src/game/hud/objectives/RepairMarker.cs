using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Shows the player of a badly damaged tank the nearest heap that repairs it: a plate over the heap, or at the rim towards it.</summary>
[CallOrder(late: 90)]
public sealed class RepairMarker : Component
{
    public RectTransform marker = null!;

    /// <summary>The arrow goes around it.</summary>
    public RectTransform plate = null!;

    /// <summary>Only shown while the heap is in view, or they would seem to mean another one.</summary>
    public SceneObject words = null!;
    public Transform arrow = null!;
    public float arrowDistance = 14;

    /// <summary>The height of the marker over a heap that is above the player's tank.</summary>
    public float height = 88;

    /// <summary>The same for a heap below the tank, where the marker would otherwise cover the tank.</summary>
    public float heightBelowTank = -88;

    /// <summary>Between the plate and the rim of the screen while the heap is in view.</summary>
    public Vector2 margin;

    /// <summary>From the middle of the plate to the rim for a heap beyond it, so that the marker is clear of other displays.</summary>
    public Vector2 marginBeyondView;

    /// <summary>What would cover the marker, from the rim of the screen inwards.</summary>
    public RectTransform[] displays = [];

    /// <summary>The share of its health below which a tank needs repairs, and the one that is enough.</summary>
    public FloatRange neededHealth = new(0.5f, 0.8f);

    private readonly LocalPlayerFollower _player = new();
    private readonly List<StaticResource> _heaps = [];
    private bool _isNeeded;

    protected override void OnCreate()
    {
        _player.Begin();
        Scenes.FindAll(_heaps, inactive: true);
        _heaps.RemoveAll(static heap => heap.healthDropTemplate == null);
    }

    protected override void OnRemove() => _player.End();

    protected override void OnLateUpdate()
    {
        var camera = _player.controller?.cameraFollowCamera;
        var heap =
            camera != null && _player.tank is { } tank && NeedsRepair(tank) ? FindNearestHeap(tank.localPosition, camera.aspect) : null;
        marker.sceneObject.SetActive(heap != null);
        if (heap != null)
            PointAt(((RectTransform)transform).WorldToCanvasPosition(camera!, heap.transform.position));
    }

    private bool NeedsRepair(PlayerTank tank)
    {
        float share = (float)tank.health / tank.stats.maxHealth;
        return _isNeeded = share < (_isNeeded ? neededHealth.max : neededHealth.min);
    }

    /// <summary>Heaps above and below count as farther away, because a wide screen shows less of them.</summary>
    private StaticResource? FindNearestHeap(Vector2 place, float aspect)
    {
        StaticResource? nearest = null;
        float leastDistance = float.MaxValue;
        foreach (var heap in _heaps)
        {
            if (!heap.stands)
                continue;
            var way = heap.transform.position.AsVector2() - place;
            float distance = (way * new Vector2(1, aspect)).LengthSquared();
            if (distance >= leastDistance)
                continue;
            leastDistance = distance;
            nearest = heap;
        }
        return nearest;
    }

    private void PointAt(Vector2 heap)
    {
        var screen = ((RectTransform)transform).rect;
        bool isInView = screen.Contains(heap);
        var border = isInView ? margin + plate.rect.size / 2 : marginBeyondView;
        var place = Vector2.Clamp(
            heap + new Vector2(0, heap.Y < screen.center.Y ? heightBelowTank : height),
            screen.min + border,
            screen.max - border
        );
        foreach (var display in displays)
            if (display.sceneObject.activeInHierarchy)
                place = KeepClearOf(display, place, screen.center);
        words.SetActive(isInView);
        marker.localPosition = new(place, 0);
        var direction = Maths.Normalize(heap - place);
        if (!plate.rect.Raycast(plate.rect.center, direction, out var edge))
            return;
        arrow.localPosition = new(edge + direction * arrowDistance, 0);
        arrow.localRotation = Euler.AboutZ(MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI);
    }

    /// <summary>Moves a place under the display to its nearer edge, of the two that face the middle of the screen.</summary>
    private Vector2 KeepClearOf(RectTransform display, Vector2 place, Vector2 middle)
    {
        var room = plate.rect.size / 2 + new Vector2(2 * arrowDistance);
        var min = transform.ToLocal(display.ToWorld(new(display.rect.min, 0))).AsVector2() - room;
        var max = transform.ToLocal(display.ToWorld(new(display.rect.max, 0))).AsVector2() + room;
        if (Vector2.Clamp(place, min, max) != place)
            return place;
        float x = min.X + max.X < 2 * middle.X ? max.X : min.X;
        float y = min.Y + max.Y < 2 * middle.Y ? max.Y : min.Y;
        return MathF.Abs(x - place.X) < MathF.Abs(y - place.Y) ? place with { X = x } : place with { Y = y };
    }
}
