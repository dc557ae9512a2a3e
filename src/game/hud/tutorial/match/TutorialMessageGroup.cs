/*
 * Decides whether conditions about the local player hold, for groups of tutorial messages. Tank,
 * level and spectating are read afresh on each check, while the moved and fired conditions read
 * static flags that Tutorial sets in its update.
 */
namespace Game.InGame;

public enum TutorialMessageGroupConditions
{
    PlayerDead,
    PlayerAlive,

    /// <summary>Before the second star.</summary>
    PlayerLevel0,
    PlayerCantLevelUp,
    PlayerSpectatingTeammate,
    PlayerHasntMoved,
    PlayerHasntFired,
}

/// <summary>Messages for one state of the local player's tank.</summary>
public sealed class TutorialMessageGroup : Game.Tutorial.TutorialMessageGroup<TutorialMessageGroupConditions>
{
    private static TankPlayerController? controller => TankPlayerController.localPlayerController.OrNull();
    private static PlayerTank? tank => controller?.tank.OrNull();

    /// <summary>
    /// Without a tank, PlayerLevel0 fails but PlayerCantLevelUp holds, as its negated pattern also
    /// matches null.
    /// </summary>
    protected override bool IsMet(TutorialMessageGroupConditions condition) =>
        condition switch
        {
            TutorialMessageGroupConditions.PlayerDead => tank == null,
            TutorialMessageGroupConditions.PlayerAlive => tank != null,
            TutorialMessageGroupConditions.PlayerLevel0 => tank is { level: 0 },
            TutorialMessageGroupConditions.PlayerCantLevelUp => tank is not { canLevelUp: true },
            TutorialMessageGroupConditions.PlayerSpectatingTeammate => IsSpectatingTeammate(),
            TutorialMessageGroupConditions.PlayerHasntMoved => !Tutorial.playerHasMoved,
            TutorialMessageGroupConditions.PlayerHasntFired => !Tutorial.playerHasFired,
            _ => false,
        };

    private static bool IsSpectatingTeammate()
    {
        // No controller, or one without a player, counts as spectating a teammate.
        if (controller is not { player: var player })
            return true;
        // Watching an opponent or nobody gives false.
        return tank == null && player.currentSpectateTarget is TankPlayer watched && watched.team == player.team;
    }
}
