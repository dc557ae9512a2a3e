namespace Game;

/// <summary>Begins the game: it stays until the menu is open, under a picture that hides the loading.</summary>
public sealed class Main : Component
{
    /// <summary>Hangs below this object, which outlives the first scene.</summary>
    public SceneObject overlay = null!;

    protected override void OnCreate()
    {
        Analytics.Send("Launch");
        Analytics.Flush();
    }

    protected override void OnStart() => StartRoutine(OpenMenu());

    private Steps OpenMenu()
    {
        Scenes.Keep(sceneObject);
        Scenes.Load("Garage", additive: true);
        yield return Wait.Frame;
        Scenes.Load("Menu");
        yield return Wait.Frame;
        yield return Wait.Frame;
        SceneObject.Destroy(overlay);
    }
}
