using System.Text.RegularExpressions;
using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>
/// Stands in for a deep-link service: an invite is a text on the clipboard. The friend copies it as well, and his game finds it there. The
/// backend knows who sent it.
/// </summary>
/// <param name="ask">Tells the player about an invite that cannot be used.</param>
/// <param name="openedLink">The text that the game was started with; null without one.</param>
public sealed partial class ClipboardLinks(AskPlayer ask, string? openedLink) : IDeepLinkService
{
    private const string inviteFeature = "Invite";
    private const string linkStart = "skirmora:invite/";

    /// <summary>The last invite that was made or opened here. It may still be on the clipboard, also after a new start.</summary>
    private const string knownInviteKey = "KnownInvite";

    /// <summary>Null once the backend has answered, or each later login would open the link again.</summary>
    private string? _openedLink = openedLink;
    private Action<DeepLinkContent?, DeepLinkProperties?, string?>? _onLinkOpened;
    private bool _isOpening;

    public void Start(Action<DeepLinkContent?, DeepLinkProperties?, string?> onLinkOpened)
    {
        _onLinkOpened = onLinkOpened;
        if (_openedLink == null)
            LookForLink();
        else if (InviteLink().Match(_openedLink) is { Success: true } link)
            Open(link.Groups["code"].Value);
        else
            MainThread.Post(() => onLinkOpened(null, null, "This is no link into the game."));
    }

    public void LookForLink()
    {
        if (
            _onLinkOpened != null
            && InviteLink().Match(Platform.PasteText()) is { Success: true } link
            && link.Groups["code"].Value is var code
            && code != StoredSettings.GetString(knownInviteKey)
        )
            Open(code);
    }

    /// <summary>The message belongs to a link that can be clicked, so the text has words of its own.</summary>
    public void Share(DeepLinkContent content, DeepLinkProperties properties, string message, Action<string?> onShared) =>
        BackendClientAPI.CreateInvite(code =>
        {
            if (code == null)
            {
                onShared("The backend made no invite.");
                return;
            }
            StoredSettings.Set(knownInviteKey, code);
            Platform.CopyText($"{ServiceQuestion.GetText("invite_text")} {linkStart}{code}");
            onShared(null);
        });

    private void Open(string code)
    {
        if (_isOpening)
            return;
        _isOpening = true;
        BackendClientAPI.OpenInvite(code, result => OnOpened(code, result));
    }

    private void OnOpened(string code, OpenInviteResult result)
    {
        _isOpening = false;
        if (!result.error || result.refused)
        {
            StoredSettings.Set(knownInviteKey, code);
            _openedLink = null;
        }
        if (result.refused)
            TellWhyNot(result.errorMessage);
        if (result.error)
            _onLinkOpened?.Invoke(null, null, result.errorMessage);
        else
            _onLinkOpened?.Invoke(Read(result.friendId, result.friendName), new() { feature = inviteFeature }, null);
    }

    private void TellWhyNot(string reason)
    {
        var message = new ServiceQuestion
        {
            icon = "LinkIcon",
            title = ServiceQuestion.GetText("friend_request"),
            text = MessageTerms.Translate(reason),
            refuse = "ok",
        };
        ask(message, static _ => { });
    }

    private static DeepLinkContent Read(string friendId, string friendName) =>
        new()
        {
            customMetadata = new() { ["friend_id"] = friendId, ["friend_name"] = friendName },
        };

    /// <summary>The text may hold the whole message.</summary>
    [GeneratedRegex(linkStart + "(?<code>[0-9A-Za-z_-]+)")]
    private static partial Regex InviteLink();
}
