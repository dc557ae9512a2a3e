using System.Numerics;
using Engine;
using Game;
using Component = Engine.Component;

namespace Bench;

/// <summary>
/// Drives a tank to the nearest heap of cogs, breaks it and picks up what it spills. It keeps out of control points and closed sectors.
/// </summary>
[CallOrder(update: -89)] // after the player's controller, which would overwrite the input
internal sealed class Gatherer : Component
{
    private const float cellSize = 0.5f;
    private const int columns = 320;
    private const int rows = 256;
    private const float range = 4;
    private const float shotRadius = 0.3f;
    private const float pickupDistance = 1;
    private const double reactionTime = 0.33;

    /// <summary>A little less than a tank's, which slides along walls.</summary>
    private const float radius = 0.8f;

    private static readonly int[] _steps = [1, -1, columns, -columns, columns + 1, columns - 1, 1 - columns, -1 - columns];
    private static readonly int _shotMask = Layers.Mask(
        Layers.wall,
        Layers.block,
        Layers.gate,
        Layers.barrier,
        Layers.explosive,
        Layers.staticResource
    );

    public PlayerTank tank = null!;

    private readonly List<StaticResource> _heaps = [];
    private readonly List<ResourceDropItem> _cogs = [];
    private readonly Hit[] _hits = new Hit[1];
    private readonly Collider[] _found = new Collider[8];
    private Vector2 _move;
    private Vector2? _target;
    private double _nextLook;

    protected internal override void OnUpdate()
    {
        tank.ResetHealthAndShields(); // computer tanks shoot at it
        if (Time.time >= _nextLook)
        {
            _nextLook = Time.time + reactionTime;
            _heaps.Clear();
            Scenes.FindAll(_heaps);
            _cogs.Clear();
            Scenes.FindAll(_cogs);
            _move = FindWay(tank.localPosition);
            _target = FindHeap(tank.localPosition);
        }
        tank.AddMoveInput(_move);
        tank.AddAimInput((_target ?? default) - tank.localPosition);
        tank.SetFiringInput(_target != null);
    }

    /// <summary>A heap that can be hit from here.</summary>
    private Vector2? FindHeap(Vector2 from)
    {
        foreach (var heap in _heaps)
        {
            var way = heap.transform.position.AsVector2() - from;
            if (
                way.Length() < range
                && Physics.CircleCast(from, shotRadius, Vector2.Normalize(way), range, _shotMask, _hits) > 0
                && _hits[0].collider.sceneObject == heap.sceneObject
            )
                return from + way;
        }
        return null;
    }

    private Vector2? FindCog(Vector2 from)
    {
        foreach (var cog in _cogs)
            if (Vector2.Distance(from, cog.transform.position.AsVector2()) < pickupDistance)
                return cog.transform.position.AsVector2();
        return null;
    }

    /// <summary>Breadth-first search for the nearest place with something to pick up or to shoot at.</summary>
    private Vector2 FindWay(Vector2 place)
    {
        int start = GetCell(place);
        var firstSteps = new Dictionary<int, int> { [start] = start };
        var open = new Queue<int>([start]);
        while (open.TryDequeue(out int cell))
        {
            var here = GetPlace(cell);
            if (FindCog(here) is { } cog)
                return Maths.Normalize((cell == start ? cog : GetPlace(firstSteps[cell])) - place);
            if (FindHeap(here) != null)
                return cell == start ? default : Maths.Normalize(GetPlace(firstSteps[cell]) - place);
            foreach (int step in _steps)
                if (!firstSteps.ContainsKey(cell + step) && IsFree(GetPlace(cell + step), place))
                {
                    bool isNear = Vector2.Distance(here, place) < 2 * cellSize;
                    firstSteps[cell + step] = isNear ? cell + step : firstSteps[cell];
                    open.Enqueue(cell + step);
                }
        }
        return default;
    }

    /// <summary>Right beside the tank every place is free, or a tank at a wall would find no way.</summary>
    private bool IsFree(Vector2 place, Vector2 tankPosition)
    {
        if (Vector2.Distance(place, tankPosition) < 2 * cellSize)
            return true;
        if (Physics.OverlapCircle(place, radius, TankMovementCollision.collisionMask, _found) > 0)
            return false;
        int areas = Physics.OverlapPoint(place, Layers.Mask(Layers.area), _found, triggers: true);
        foreach (var area in _found.AsSpan(0, areas))
            if (area.GetComponent<RedzoneSector>() != null || area.GetComponent<ControlPoint>() != null)
                return false;
        return true;
    }

    private static int GetCell(Vector2 place) =>
        (int)MathF.Round(place.X / cellSize) + columns / 2 + ((int)MathF.Round(place.Y / cellSize) + rows / 2) * columns;

    private static Vector2 GetPlace(int cell) => new Vector2(cell % columns - columns / 2, cell / columns - rows / 2) * cellSize;
}
