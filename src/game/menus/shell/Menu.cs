using Game.Matchmaking;
using Social;

namespace Game;

/// <summary>The main menu: its music, its cameras, and what its buttons do.</summary>
public sealed partial class Menu : Component
{
    /// <summary>Draws the background of the center tab; other tabs cover it.</summary>
    public SceneObject? mainMenuCamera;

    /// <summary>Draws the selected tank on the center tab, if it needs a camera of its own.</summary>
    public SceneObject? tankCamera;
    public TweenVisibleBase? settings;

    /// <summary>Shows the name of the player.</summary>
    public Text? localUserName;
    public AudioSource? music;

    /// <summary>Seconds to fade out the music before the arena loads.</summary>
    public float audioFadeTime = 0.5f;

    private float _defaultMusicVolume;

    protected override void OnCreate()
    {
        MenuVariableUpdater.OnMenuOpened();
        UserSettings.onMusicChanged += OnMusicChanged;
        MenuVariableUpdater.onLoadGame += OnLoadGame;
        _defaultMusicVolume = music.OrNull()?.volume ?? 0;
        OnMusicChanged(UserSettings.music);
        MenuVariableUpdater.Set(MenuVariables.inGame, false);
        MenuVariableUpdater.CloseWindows();
        MenuVariableUpdater.Set(MenuVariables.selectedTab, 0); // a match may have ended on another tab
    }

    protected override void OnStart()
    {
        MenuVariableUpdater.Set(MenuVariables.tabsVisible, true);
        MenuVariableUpdater.SetTopBarVisible(true);
        if (!TankUpgradeDisplay.exists)
            Scenes.Load("Garage", additive: true); // after a start into a match
        SocialUser.localUser.onNameChanged += OnLocalUserNameChanged;
        if (!SocialUser.localUser.loggedIn)
            return;
        OnLocalUserNameChanged();
        SocialUser.localUser.RefreshInventory(); // the match may have ended before it could tell of all that the player won
        Matchmaker.RefreshAllRegions(); // PLAY must not choose a server that has ended during the match
    }

    protected override void OnRemove()
    {
        UserSettings.onMusicChanged -= OnMusicChanged;
        MenuVariableUpdater.onLoadGame -= OnLoadGame;
        SocialUser.localUser.onNameChanged -= OnLocalUserNameChanged;
    }

    public void OnPlayButtonClicked() => MenuVariableUpdater.PlayGame();

    public void OnLANButtonClicked() => MenuVariableUpdater.JoinLANGame();

    public void OnHostButtonClicked() => MenuVariableUpdater.HostGame();

    public void OnTutorialButtonClicked() => MenuVariableUpdater.PlayTutorial();

    public void OnInviteFriendButtonClicked() => DeepLinkInvites.ShareFriendInviteLink();

    public void OnQuitButtonClicked() => Device.Quit();

    /// <summary>Logs the player out, which opens the first scene anew.</summary>
    public void Reset() => SocialUser.localUser.Reset();

    public void ShowSettings() => settings.OrNull()?.Show();

    /// <summary>The cameras and this object are only active on the center tab.</summary>
    public void OnCenterTabSelectedChanged(bool selected)
    {
        tankCamera.OrNull()?.SetActive(selected);
        mainMenuCamera.OrNull()?.SetActive(selected);
        sceneObject.SetActive(selected);
    }

    public void OnLoadGame() => RoutineHelper.StartRoutineOnInstance(FadeMusic());

    private void OnLocalUserNameChanged()
    {
        if (localUserName != null)
            localUserName.text = SocialUser.localUser.name ?? "";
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
