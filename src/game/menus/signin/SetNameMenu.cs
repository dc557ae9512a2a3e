using Game.UI;
using Social;

namespace Game;

/// <summary>
/// Gives new accounts a name: that of the sign-in, or a generated one. Players can change it here, and are invited to if they
/// still have the generated name at their next login.
/// </summary>
public sealed class SetNameMenu : Component
{
    /// <summary>Stores the generated name.</summary>
    public const string defaultNameKey = "SocialUserDefaultName";

    private const int generatedNames = 5;
    private const float secondsBetweenNames = 1;

    public TextField nameInputField = null!;
    public SingleClickButton setNameButton = null!;

    /// <summary>Hidden from players who have no name yet.</summary>
    public SceneObject backButton = null!;
    public Text errorText = null!;

    /// <summary>Says how long the name is, and may be.</summary>
    public Text? lengthText;
    public TweenVisibleBase changeDefaultNamePopup = null!;

    private static SocialUserLocal user => SocialUser.localUser;

    private int _refusedNames;

    protected override void OnCreate() => nameInputField.onChanged += ShowLength;

    protected override void OnStart()
    {
        sceneObject.SetActive(false);
        user.onLogInSuccess += OnLocalUserLogInSuccess;
        user.onNameChanged += OnLocalUserNameChanged;
        if (user.loggedIn)
            OnLocalUserLogInSuccess();
    }

    protected override void OnRemove()
    {
        nameInputField.onChanged -= ShowLength;
        user.onLogInSuccess -= OnLocalUserLogInSuccess;
        user.onNameChanged -= OnLocalUserNameChanged;
    }

    public void Show()
    {
        nameInputField.text = user.name ?? "";
        ShowLength(nameInputField.text);
        backButton.SetActive(!string.IsNullOrEmpty(user.name));
        setNameButton.hasBeenClicked = false;
        sceneObject.SetActive(true);
        errorText.sceneObject.SetActive(false);
        Pointer.selected = nameInputField;
    }

    public void Hide() => sceneObject.SetActive(false);

    public void SetName()
    {
        if (!user.SetName(nameInputField.text, OnPlayerDisplayNameUpdated))
            StartRoutine(AllowNextClick());
    }

    private Steps AllowNextClick()
    {
        yield return Wait.Frame;
        setNameButton.hasBeenClicked = false;
    }

    private void OnPlayerDisplayNameUpdated(bool success, string? error)
    {
        if (this == null)
            return;
        if (success)
        {
            Hide();
            return;
        }
        setNameButton.hasBeenClicked = false;
        errorText.text = MessageTerms.Translate(error ?? "");
        errorText.sceneObject.SetActive(true);
    }

    /// <summary>After a failure the name may come all the same, when only the answer was lost.</summary>
    private void OnLocalUserNameChanged()
    {
        backButton.SetActive(!string.IsNullOrEmpty(user.name));
        if (nameInputField.text == user.name)
            Hide();
    }

    private void ShowLength(string text)
    {
        if (lengthText != null)
            lengthText.text = $"{text.Length} / {nameInputField.limit}";
    }

    // Names for new accounts.

    private void OnLocalUserLogInSuccess()
    {
        _refusedNames = 0;
        if (string.IsNullOrEmpty(user.name))
            SetSocialLoginName();
        else
            Tutorial.Tutorial.OpenWhenSilent(this, CheckDefaultName);
    }

    private void SetSocialLoginName()
    {
        if (!SignInService.current.authenticated || !user.SetName(SignInService.current.userName, OnSetSocialLoginName))
            SetGeneratedName();
    }

    private void OnSetSocialLoginName(bool success, string? error)
    {
        if (!success && this != null)
            RoutineHelper.StartRoutineOnInstance(TryNextName());
    }

    private void SetGeneratedName()
    {
        var name = NameGenerator.GenerateName();
        StoredSettings.Set(defaultNameKey, name); // before the answer, which may be lost
        if (!user.SetName(name, SetDefaultName))
            Show();
    }

    /// <summary>The backend has answered to a generated name. After several refusals the player chooses one.</summary>
    private void SetDefaultName(bool success, string? error)
    {
        if (success || this == null)
            return;
        if (++_refusedNames < generatedNames)
            RoutineHelper.StartRoutineOnInstance(TryNextName());
        else
            Show();
    }

    /// <summary>By then the game knows whether only the answer to the last name was lost.</summary>
    private Steps TryNextName()
    {
        yield return Wait.Seconds(secondsBetweenNames);
        if (this != null && user.loggedIn && string.IsNullOrEmpty(user.name))
            SetGeneratedName();
    }

    private void CheckDefaultName()
    {
        if (!StoredSettings.Has(defaultNameKey) || StoredSettings.GetString(defaultNameKey) != user.name)
            return;
        StoredSettings.Delete(defaultNameKey);
        changeDefaultNamePopup.Show();
    }
}
