using Game;
using Social;

namespace Tests;

/// <summary>For tests and benchmarks that begin in the menu and are not about newcomers.</summary>
public static class FinishedTutorial
{
    private static int tutorialIndex => PlayerProgress.tutorialChests.Length;

    /// <summary>Each account that logs in from now on gets its first tank, and looks like that of a player who has finished the tutorial.</summary>
    public static void Pretend()
    {
        Hub.Initialize(); // it must hear of each login first
        Hub.playerProgress.tutorialIndex = tutorialIndex;
        SocialUser.localUser.onLogInSuccess += FinishTutorial;
        SocialUser.localUser.onPlayerDataRefreshed += static () => Hub.playerProgress.tutorialIndex = tutorialIndex;
        if (SocialUser.localUser.loggedIn)
            FinishTutorial();
    }

    private static void FinishTutorial()
    {
        if (!SocialUser.localUser.inventoryItems.Exists(static item => Game.Settings.Tank.sortedTanks.ContainsKey(item.itemId)))
            Hub.GrantTutorialTank(static _ => Hub.playerProgress.tutorialIndex = tutorialIndex);
        Hub.playerProgress.tutorialIndex = tutorialIndex;
    }
}
