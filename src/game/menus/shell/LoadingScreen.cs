namespace Game;

/// <summary>Covers everything while scenes change. There is one instance, created when it is first shown.</summary>
public sealed class LoadingScreen : Component
{
    private const string templateName = "UI_LoadingScreen";

    private static LoadingScreen? _loadingScreen;

    public static void Show()
    {
        if (_loadingScreen == null)
        {
            if (Resources.Load<LoadingScreen>(templateName) is not { } template)
                return;
            _loadingScreen = SceneObject.Copy(template);
            Scenes.Keep(_loadingScreen.sceneObject);
        }
        _loadingScreen.sceneObject.SetActive(true);
    }

    public static void Hide() => _loadingScreen.OrNull()?.sceneObject.SetActive(false);
}
