namespace Game;

/// <summary>Starts the game: loads garage and menu behind a splash screen, which is removed when the menu is open.</summary>
public sealed class Main : Component
{
    /// <summary>The splash screen, a child of this object, which is kept across scenes.</summary>
    public SceneObject overlay = null!;

    protected override void OnCreate()
    {
        Engine.Analytics.Send("Launch");
        Engine.Analytics.Flush();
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
