using System.Numerics;

namespace Game;

/// <summary>Tracks the tanks of all visible players, to detect whether an enemy is on the screen.</summary>
internal static class EnemyDetector
{
    private const float screenMargin = 0.05f;

    private static readonly List<PlayerTank> _activeTanks = [];

    public static void OnTankAdded(PlayerTank tank) => _activeTanks.Add(tank);

    public static void OnTankRemoved(PlayerTank tank) => _activeTanks.Remove(tank);

    public static void Clear() => _activeTanks.Clear();

    /// <summary>Ignores invisible tanks, which would be betrayed to the whole team. Two players without a team are no enemies here.</summary>
    public static bool SeesEnemy(Camera camera, TankPlayerTeam.TankPlayerTeamReference team)
    {
        foreach (var tank in _activeTanks)
            if (!tank.invisible && tank.player.team != team && IsOnScreen(camera.ToViewport(tank.transform.position)))
                return true;
        return false;
    }

    private static bool IsOnScreen(Vector3 viewport) =>
        viewport.X is > -screenMargin and < 1 + screenMargin && viewport.Y is > -screenMargin and < 1 + screenMargin;
}
