namespace Game;

/// <summary>The main menu: its music, its stage, and what its buttons do.</summary>
public sealed class Menu : Component
{
    /// <summary>See the stage, and the tank if that needs a camera of its own; other pages than the first cover both.</summary>
    public SceneObject? mainMenuCamera;
    public SceneObject? tankCamera;
    public TweenVisibleBase? settings;
    public AudioSource? music;

    /// <summary>The music is gone when the arena begins to load.</summary>
    public float audioFadeTime = 0.5f;

    private float _defaultMusicVolume;

    protected override void OnCreate()
    {
        LoadingScreen.Hide();
        UserSettings.onMusicChanged += OnMusicChanged;
        _defaultMusicVolume = music.OrNull()?.volume ?? 0;
        OnMusicChanged(UserSettings.music);
        MenuVariableUpdater.Set("inGame", false);
        MenuVariableUpdater.Set("selectedTab", 0); // a match may have ended on another page
    }

    protected override void OnStart()
    {
        MenuVariableUpdater.Set("tabsVisible", true);
        MenuVariableUpdater.SetTopBarVisible(true);
    }

    protected override void OnRemove() => UserSettings.onMusicChanged -= OnMusicChanged;

    public void OnLANButtonClicked() => Leave(MenuVariableUpdater.JoinLANGame);

    public void OnHostButtonClicked() => Leave(MenuVariableUpdater.HostGame);

    public void ShowSettings() => settings.OrNull()?.Show();

    /// <summary>The first page is the stage itself.</summary>
    public void OnCenterTabSelectedChanged(bool selected)
    {
        tankCamera.OrNull()?.SetActive(selected);
        mainMenuCamera.OrNull()?.SetActive(selected);
        sceneObject.SetActive(selected);
    }

    public void OnLoadGame() => RoutineHelper.StartRoutineOnInstance(FadeMusic());

    private void Leave(Action play)
    {
        OnLoadGame();
        play();
    }

    private void OnMusicChanged(bool on)
    {
        if (music != null)
            music.volume = on ? _defaultMusicVolume : 0;
    }

    private Steps FadeMusic()
    {
        if (music == null)
            yield break;
        float from = music.volume;
        for (float time = 0; time < audioFadeTime && music != null; time += Time.deltaTime)
        {
            music.volume = float.Lerp(from, 0, time / audioFadeTime);
            yield return Wait.Frame;
        }
        if (music != null)
            music.volume = 0;
    }
}
