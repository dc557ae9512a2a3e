namespace Game;

/// <summary>Stands in every arena: brings what a match needs wherever it takes place, and the ears of the player.</summary>
[CallOrder(start: -40)]
public sealed class GameLoader : Component
{
    protected override void OnCreate() => Scenes.Load("Game", additive: true);

    protected override void OnStart() => new SceneObject("AudioListener").AddComponent<AudioListener>();

    /// <summary>For an arena that was opened by itself: plays there as a host.</summary>
    public static void SetTankGameManagerState()
    {
        if (!NetworkTransportManager.configuration.valid)
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalHostConfiguration();
    }
}
