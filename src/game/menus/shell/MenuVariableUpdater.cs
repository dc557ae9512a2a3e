namespace Game;

/// <summary>The roads between the menu and a match.</summary>
public static class MenuVariableUpdater
{
    private const string gameSceneName = "Map_02", arenaMark = "Map";
    private const float loadDelay = 0.5f;

    public static void Initialize() => Scenes.onLoaded += SceneLoaded;

    /// <summary>New objects of a match belong to its arena.</summary>
    private static void SceneLoaded(Scene scene)
    {
        if (scene.name.Contains(arenaMark, StringComparison.Ordinal)) Scenes.active = scene;
    }

    /// <summary>Opens a match in this process, for the player and whoever comes over the local network.</summary>
    public static void HostGame()
    {
        SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>());   // not those of the server where the player was before
        Play(NetworkTransportManagerConfiguration.GetLocalHostConfiguration());
    }

    public static void JoinLANGame() => Play(NetworkTransportManagerConfiguration.GetLocalClientConfiguration());

    /// <summary>The one way back to the menu. The scenes change with the next frame, so calls in a row do no harm.</summary>
    public static void LoadMenu() => Scenes.Load("Menu");

    private static void Play(NetworkTransportManagerConfiguration configuration)
    {
        NetworkTransportManager.configuration = configuration;
        RoutineHelper.StartRoutineOnInstance(LoadGame(gameSceneName));
    }

    /// <summary>The arena brings everything else along.</summary>
    public static Steps LoadGame(string sceneName)
    {
        yield return Wait.Seconds(loadDelay);
        Scenes.Load(string.IsNullOrEmpty(sceneName) ? gameSceneName : sceneName);
    }
}
