namespace Game;

/// <summary>Loads another scene at once.</summary>
public sealed class AutoLoadGame : Component
{
    public string sceneName = "";

    protected override void OnStart() => Scenes.Load(sceneName);
}
