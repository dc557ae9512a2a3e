/*
 * Keeps a running count per player: each record subscribes to two events of its owner, one adding
 * a point and the other setting the score back to zero. The leaderboard only wraps the base
 * class's start and removal in the record type's own world calls, in mirrored order.
 */
using Game.LeaderboardComponents;

namespace Game;

/// <summary>Ranks players by how many tanks of other players they have destroyed since their own was last destroyed.</summary>
public sealed class KillsPlayerLeaderboard : PlayerLeaderboard<KillsLeaderboardPlayerData>
{
    protected override void OnStart()
    {
        KillsLeaderboardPlayerData.OnNetworkWorldCreated();
        base.OnStart();
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        KillsLeaderboardPlayerData.OnNetworkWorldDestroyed();
    }
}

public sealed class KillsLeaderboardPlayerData : LeaderboardPlayerData<KillsLeaderboardPlayerData>
{
    protected override void OnCreated(TankPlayer owner)
    {
        base.OnCreated(owner);
        owner.onDestroyedPlayerTank += OnDestroyedPlayerTank;
        owner.onTankDestroyedByPlayer += OnTankDestroyedByPlayer;
    }

    protected override void OnDestroyed(TankPlayer owner)
    {
        base.OnDestroyed(owner);
        owner.onDestroyedPlayerTank -= OnDestroyedPlayerTank;
        owner.onTankDestroyedByPlayer -= OnTankDestroyedByPlayer;
    }

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim) => score++;

    /// <summary>
    /// Two destroyed tanks and then a loss take the score through 1, 2 and 0.
    /// </summary>
    private void OnTankDestroyedByPlayer(DestroyedPlayerTankInfo killer) => score = 0;
}
