namespace Game;

/// <summary>Part of every arena: loads the scene that every match needs, and creates the audio listener.</summary>
[CallOrder(start: -40)]
public sealed class GameLoader : Component
{
    protected override void OnCreate() => Scenes.Load("Game", additive: true);

    protected override void OnStart() => new SceneObject("AudioListener").AddComponent<AudioListener>();

    /// <summary>Makes this process a local host when an arena is opened directly.</summary>
    public static void SetTankGameManagerState()
    {
        if (!NetworkTransportManager.configuration.valid)
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalHostConfiguration();
    }
}
