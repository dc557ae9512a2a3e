using System.Numerics;

namespace Game.UI;

/// <summary>Warns a player in a closing or closed sector, with an arrow beside the tank that points to the nearest way out.</summary>
[CallOrder(late: 90)]
public sealed class RedzoneNavigator : Component
{
    /// <summary>Between the tank and the border that it has reached.</summary>
    private const float reachedDistance = 0.1f;

    /// <summary>Stands in the arena, not on the screen.</summary>
    public Transform arrow = null!;
    public SceneObject warning = null!;

    private readonly LocalPlayerFollower _player = new();

    protected override void OnCreate() => _player.Begin();

    protected override void OnRemove() => _player.End();

    protected override void OnLateUpdate()
    {
        RedzoneSector? sector = Redzone.localPlayerSector.OrNull();
        PlayerTank? tank = _player.tank;
        warning.SetActive(sector != null && tank != null);
        if (sector == null || tank == null)
            arrow.sceneObject.SetActive(false);
        else if (Redzone.GetSectorRank(sector.index, out byte rank))
            ShowWayOut(sector, rank, tank);
    }

    private void ShowWayOut(RedzoneSector sector, byte rank, PlayerTank tank)
    {
        Vector2 place = tank.localPosition;
        bool isKnown = FindWayOut(sector, rank, place, out Vector2 exit, out bool isOpen);
        float reached = tank.localCollider.radius + reachedDistance;
        arrow.sceneObject.SetActive(isKnown && (!isOpen || Vector2.DistanceSquared(place, exit) > reached * reached));
        Vector2 way = exit - place;
        arrow.position = new(place, 0);
        arrow.rotation = Euler.AboutZ(MathF.Atan2(-way.X, way.Y) * 180 / MathF.PI);
    }

    /// <summary>
    /// The nearest border with an open sector or, where none is open, with one that closes later. False when there is neither.
    /// </summary>
    private static bool FindWayOut(RedzoneSector sector, byte rank, Vector2 place, out Vector2 exit, out bool isOpen)
    {
        exit = default;
        isOpen = false;
        float bestDistance = float.MaxValue;
        foreach (RedzoneSectorNeighbor border in sector.neighbors)
        {
            if (!Redzone.GetSectorRank(border.neighbor.index, out byte neighborRank) || neighborRank > rank)
                continue;
            bool opensNow = border.neighbor.state == RedzoneSectorState.Open;
            Vector2 crossing = border.GetClosestPoint(place);
            float distance = Vector2.DistanceSquared(place, crossing);
            if ((isOpen && !opensNow) || (isOpen == opensNow && distance >= bestDistance))
                continue;
            exit = crossing;
            bestDistance = distance;
            isOpen = opensNow;
        }
        return bestDistance < float.MaxValue;
    }
}
