using Social;

namespace Game;

/// <summary>Starts the game: loads garage and menu behind a splash screen, which is removed when the menu is open.</summary>
public sealed class Main : Component
{
    /// <summary>The splash screen, a child of this object, which is kept across scenes.</summary>
    public SceneObject overlay = null!;

    /// <summary>The player has logged out, and the game is about to start anew.</summary>
    public static bool isRestarting { get; private set; }

    private static Main? _main; // null after a start into a match

    public static void Initialize() => SocialUser.localUser.onReset += OnSocialUserReset;

    protected override void OnCreate()
    {
        _main = this;
        isRestarting = false;
        Engine.Analytics.Send("Launch");
        Engine.Analytics.Flush();
    }

    protected override void OnStart() => StartRoutine(OpenMenu());

    private static void OnSocialUserReset()
    {
        isRestarting = true;
        LoadingScreen.Show();
        SceneObject.Destroy(_main.OrNull()?.sceneObject);
        Scenes.Load(nameof(Main));
    }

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
