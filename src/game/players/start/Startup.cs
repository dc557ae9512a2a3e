namespace Game;

/// <summary>One-time initialisation of the game's interactive modes, after the first scene is loaded.</summary>
public static class Startup
{
    /// <summary>The order matters: each entry may subscribe to events of the ones before it.</summary>
    public static void Prepare() =>
        Scenes.initialisers.AddRange([
            UserSettings.Initialize,
            MenuVariableUpdater.Initialize,
            HUDVariableUpdater.Initialize,
            ModelPreloader.BuildForMatches,
        ]);
}
