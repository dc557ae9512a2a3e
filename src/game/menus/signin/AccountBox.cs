using Social;
using UIDesigner;

namespace Game;

/// <summary>The part of the settings about the player's account and help. Links without an address are hidden.</summary>
public sealed class AccountBox : Component
{
    public Text playerName = null!;
    public Text playerId = null!;
    public Text version = null!;
    public LocalizedString versionString = new();
    public LocalizedString playerIdString = new();

    /// <summary>Shown while the player has not signed in.</summary>
    public SceneObject guest = null!;
    public SceneObject questions = null!;
    public SceneObject feedback = null!;

    /// <summary>The label and the buttons for help. Without any of them, the window is lower by this height.</summary>
    public SceneObject help = null!;
    public RectTransform window = null!;
    public float helpHeight;

    protected override void OnCreate()
    {
        var build = BuildSettings.settings;
        questions.SetActive(build is { helpPage: not "" });
        feedback.SetActive(build is { feedbackAddress: not "" });
        if (!questions.activeSelf && !feedback.activeSelf)
        {
            help.SetActive(false);
            window.sizeDelta -= new System.Numerics.Vector2(0, helpHeight);
        }
        version.text = TextFormat.Apply(versionString, build?.serverCompatabilityVersion);
        SocialUser.localUser.onLogInSuccess += Show;
        SocialUser.localUser.onNameChanged += Show;
        Show();
    }

    protected override void OnRemove()
    {
        SocialUser.localUser.onLogInSuccess -= Show;
        SocialUser.localUser.onNameChanged -= Show;
    }

    private void Show()
    {
        playerName.text = SocialUser.localUser.name ?? "";
        playerId.text = TextFormat.Apply(playerIdString, SocialUser.localUser.playerId);
        guest.SetActive(!SignInService.current.authenticated);
    }
}
