namespace Game;

/// <summary>What a program in which somebody plays does once, after its first scene was loaded.</summary>
public static class Startup
{
    /// <summary>Whoever listens to another one comes after it.</summary>
    public static void Prepare() =>
        Scenes.initialisers.AddRange([
            UserSettings.Initialize,
            MenuVariableUpdater.Initialize,
            HUDVariableUpdater.Initialize,
            ModelPreloader.BuildForMatches,
        ]);
}
