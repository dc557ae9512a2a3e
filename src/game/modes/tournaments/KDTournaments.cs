using Game.TournamentComponents;

namespace Game;

/// <summary>The player who destroys most tanks of other players wins.</summary>
public sealed class KDPlayerTournament : PlayerTournament<KDTournamentPlayerData>;

/// <summary>The team that destroys most tanks of other players wins.</summary>
public sealed class KDTeamTournament : TeamTournament<KDTournamentTeamData>;

public sealed class KDTournamentPlayerData : TournamentPlayerData<KDTournamentPlayerData>
{
    protected override void OnCreated(TankPlayer player)
    {
        base.OnCreated(player);
        player.onDestroyedPlayerTank += OnDestroyedPlayerTank;
    }

    protected override void OnDestroyed(TankPlayer player)
    {
        base.OnDestroyed(player);
        player.onDestroyedPlayerTank -= OnDestroyedPlayerTank;
    }

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim) => score++;
}

public sealed class KDTournamentTeamData : TournamentTeamData<KDTournamentTeamData>
{
    protected override void OnCreated(TankPlayerTeam created)
    {
        base.OnCreated(created);
        created.onPlayerDestroyedTank += OnPlayerDestroyedTank;
    }

    protected override void OnDestroyed(TankPlayerTeam destroyed)
    {
        base.OnDestroyed(destroyed);
        destroyed.onPlayerDestroyedTank -= OnPlayerDestroyedTank;
    }

    private void OnPlayerDestroyedTank() => score++;
}
