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
    protected override void OnCreated(TankPlayer player)
    {
        base.OnCreated(player);
        player.onDestroyedPlayerTank += OnDestroyedPlayerTank;
        player.onTankDestroyedByPlayer += OnTankDestroyedByPlayer;
    }

    protected override void OnDestroyed(TankPlayer player)
    {
        base.OnDestroyed(player);
        player.onDestroyedPlayerTank -= OnDestroyedPlayerTank;
        player.onTankDestroyedByPlayer -= OnTankDestroyedByPlayer;
    }

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim) => score++;

    private void OnTankDestroyedByPlayer(DestroyedPlayerTankInfo killer) => score = 0;
}
