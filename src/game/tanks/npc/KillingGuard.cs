using System.Numerics;
using Game.TankComponents;

namespace Game;

/// <summary>
/// Finds the NPC tank that destroyed the local player's tank. The server only names players, so clients conclude it from what is at the place.
/// </summary>
public static class KillingGuard
{
    private const int mostColliders = 8;

    private static readonly int _gateLayers = Layers.Mask(Layers.gate);

    /// <param name="place">Where the player's tank was.</param>
    /// <returns>Null if it was the closed zone or a hazard of the arena.</returns>
    public static NPCTank? Find(Vector2 place) =>
        Redzone.burnsLocalPlayer || DamageVolume.DamagesAt(place) || IsInDoor(place) ? null : FindNearestAttacker(place);

    private static bool IsInDoor(Vector2 place)
    {
        var found = new Collider[mostColliders];
        int count = Physics.OverlapPoint(place, _gateLayers, found, triggers: true);
        return Array.Exists(found[..count], static collider => collider.GetComponent<Door>() != null);
    }

    private static NPCTank? FindNearestAttacker(Vector2 place)
    {
        var guards = new List<NPCTank>();
        Scenes.FindAll(guards);
        return guards
            .Where(guard => guard.settings is { } settings && GetDistance(guard) <= settings.targetDisengageDistance)
            .MinBy(GetDistance);

        float GetDistance(NPCTank guard) => Vector2.Distance(guard.localPosition, place);
    }
}
