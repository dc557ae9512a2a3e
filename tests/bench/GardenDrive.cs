/*
 * Steers the local player's tank back and forth along one line and sums the distance covered from
 * update to update; it first spawns the tank whenever there is none.
 */
using System.Numerics;
using Engine;
using Game;

namespace Bench;

/// <summary>Drives the host's tank to and fro between the stones of the garden.</summary>
internal sealed class GardenDrive : Component
{
    private const float west = -64;
    private const float east = -39;
    private const float way = -45.6f;

    public float distance { get; private set; }

    private Vector2 _last = new(west, way);
    private bool _isGoingWest;

    protected internal override void OnUpdate()
    {
        if (TankPlayerController.localPlayerController?.tank is not { } tank)
        {
            TankPlayer.GetPlayer(0).SpawnTank(west, way, force: true);
            Crowd.HideSpawnMenu();
            return;
        }
        var place = tank.localPosition;
        distance += Vector2.Distance(place, _last);
        _last = place;
        // Only within one unit of an end is the direction set anew: at x = -39.5 the tank turns
        // west and keeps to it until x falls below -63.
        if (place.X < west + 1 || place.X > east - 1)
            _isGoingWest = place.X > east - 1;
        tank.AddMoveInput(Vector2.Normalize(new Vector2(_isGoingWest ? west : east, way) - place));
        if (tank.health < tank.stats.maxHealth / 2)
            tank.CollectHealthPickup(tank.stats.maxHealth); // NPC tanks may shoot at it
    }
}
