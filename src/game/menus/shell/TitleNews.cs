using System.Text.Json;
using BackendPlatform.Client;
using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;
using Social;

namespace Game;

/// <summary>A card with the newest news of the game. It also tells of a newer version.</summary>
public sealed class TitleNews : Component
{
    private const string defaultNews = "default";

    public Text newsTitle = null!;
    public Text newsBody = null!;

    /// <summary>The same texts in the window that the card opens.</summary>
    public Text? fullTitle;
    public Text? fullBody;
    public ErrorPopup errorPopup = null!;

    protected override void OnCreate()
    {
        SocialUser.localUser.onLogInSuccess += OnSocialUserLogin;
        sceneObject.SetActive(false);
        if (SocialUser.localUser.loggedIn)
            OnSocialUserLogin();
    }

    protected override void OnRemove() => SocialUser.localUser.onLogInSuccess -= OnSocialUserLogin;

    private void OnSocialUserLogin() => BackendClientAPI.GetTitleNews(OnGetTitleNews);

    private void OnGetTitleNews(GetTitleNewsResult? result)
    {
        if (this == null || result is not { body: ['{', ..] body })
            return;
        if (BackendClientAPI.DeserializeObject<Dictionary<string, JsonElement>>(body) is not { } content)
            return;
        var ownVersion = BuildSettings.settings?.serverCompatabilityVersion ?? "";
        if (IsNewer(content.GetText("currentVersion"), ownVersion))
            errorPopup.Show("New Version Available", "Please Update to the latest version");
        var news = BackendClientAPI.DeserializeObject<Dictionary<string, Dictionary<string, string>>>(content.GetText("titleNews"));
        if ((news?.GetValueOrDefault(ownVersion) ?? news?.GetValueOrDefault(defaultNews)) is { } found)
            Show(FindText(found, "title"), FindText(found, "message"));
    }

    /// <summary>In the player's language, if the news have it.</summary>
    private static string? FindText(Dictionary<string, string> news, string name) =>
        news.GetValueOrDefault($"{name}_{Localization.instance?.currentLanguage}") ?? news.GetValueOrDefault(name);

    /// <summary>False for texts that are no versions.</summary>
    private static bool IsNewer(string published, string own) =>
        Version.TryParse(published, out var newest) && Version.TryParse(own, out var present) && newest > present;

    /// <summary>Without a text, the label keeps its own.</summary>
    private void Show(string? title, string? message)
    {
        sceneObject.SetActive(true);
        Write(title, newsTitle, fullTitle);
        Write(message, newsBody, fullBody);
    }

    private static void Write(string? text, Text label, Text? fullLabel)
    {
        if (string.IsNullOrEmpty(text))
            return;
        label.text = text;
        if (fullLabel != null)
            fullLabel.text = text;
    }
}
