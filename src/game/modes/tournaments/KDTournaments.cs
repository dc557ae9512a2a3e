using Game.TournamentComponents;

namespace Game;

/// <summary>The player who destroys most tanks of other players wins.</summary>
public sealed class KDPlayerTournament : PlayerTournament<KDTournamentPlayerData>;

/// <summary>The team that destroys most tanks of other players wins.</summary>
public sealed class KDTeamTournament : TeamTournament<KDTournamentTeamData>;

public sealed class KDTournamentPlayerData : TournamentPlayerData<KDTournamentPlayerData>
{
    protected override void OnCreated(TankPlayer owner)
    {
        base.OnCreated(owner);
        owner.onDestroyedPlayerTank += OnDestroyedPlayerTank;
    }

    protected override void OnDestroyed(TankPlayer owner)
    {
        base.OnDestroyed(owner);
        owner.onDestroyedPlayerTank -= OnDestroyedPlayerTank;
    }

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim) => score++;
}

public sealed class KDTournamentTeamData : TournamentTeamData<KDTournamentTeamData>
{
    protected override void OnCreated(TankPlayerTeam owner)
    {
        base.OnCreated(owner);
        owner.onPlayerDestroyedTank += OnPlayerDestroyedTank;
    }

    protected override void OnDestroyed(TankPlayerTeam owner)
    {
        base.OnDestroyed(owner);
        owner.onPlayerDestroyedTank -= OnPlayerDestroyedTank;
    }

    private void OnPlayerDestroyedTank() => score++;
}
