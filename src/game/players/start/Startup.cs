using Game.Ads;
using Game.Matchmaking;
using Social;

namespace Game;

/// <summary>One-time initialisation of the game's interactive modes, after the first scene is loaded.</summary>
public static class Startup
{
    /// <summary>The order matters: each entry may subscribe to events of the ones before it.</summary>
    public static void Prepare() =>
        Scenes.initialisers.AddRange([
            SocialUserTankUpgradeProgressCollection.Initialize,
            Main.Initialize,
            Leaderboard.Initialize,
            DeepLinkInvites.Initialize,
            AdManager.Initialize,
            RemoteSettingsVariables.Initialize,
            AttributionInitializer.Initialize,
            PerformanceMonitorInitializer.Initialize,
            UserSettings.Initialize,
            Matchmaker.Initialize,
            MenuVariableUpdater.Initialize,
            TankVariableUpdater.Initialize,
            StoreVariableUpdater.Initialize,
            SocialVariableUpdater.Initialize,
            HUDVariableUpdater.Initialize,
            LeaderboardVariableUpdater.Initialize,
            CosmeticsVariableUpdater.Initialize,
            ModelPreloader.BuildForMatches,
        ]);
}
