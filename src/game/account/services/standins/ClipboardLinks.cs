using System.Text.RegularExpressions;
using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using Social;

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

    /// <summary>The last invite that was made here. It may still be on the clipboard, also after a new start.</summary>
    private const string ownInviteKey = "OwnInvite";

    /// <summary>The last invite that the player has answered, or that cannot be used. It may still be on the clipboard as well.</summary>
    private const string knownInviteKey = "KnownInvite";

    /// <summary>Comes before the clipboard. Null once the invite is known.</summary>
    private string? _openedLink = openedLink;
    private Action<DeepLinkContent?, DeepLinkProperties?, string?>? _onLinkOpened;
    private bool _isOpening;

    public void Start(Action<DeepLinkContent?, DeepLinkProperties?, string?> onLinkOpened)
    {
        _onLinkOpened = onLinkOpened;
        if (_openedLink != null && FindCode(_openedLink) == null)
        {
            _openedLink = null;
            MainThread.Post(() => onLinkOpened(null, null, "This is no link into the game."));
        }
        else
            LookForLink();
    }

    public void LookForLink()
    {
        if (_onLinkOpened == null || _isOpening || FindCode(_openedLink ?? Platform.PasteText()) is not { } code)
            return;
        bool isKnown = code == StoredSettings.GetString(ownInviteKey) || code == StoredSettings.GetString(knownInviteKey);
        if (isKnown && _openedLink == null)
            return;
        _isOpening = true;
        BackendClientAPI.OpenInvite(code, result => OnOpened(code, result));
    }

    public void OnLinkAnswered(DeepLinkContent content) => Remember(content.canonicalIdentifier);

    /// <summary>The message belongs to a link that can be clicked, so the text has words of its own.</summary>
    public void Share(DeepLinkContent content, DeepLinkProperties properties, string message, Action<string?> onShared) =>
        BackendClientAPI.CreateInvite(code =>
        {
            if (code == null)
            {
                onShared("The backend made no invite.");
                return;
            }
            StoredSettings.Set(ownInviteKey, code);
            Platform.CopyText($"{ServiceQuestion.GetText("invite_text")} {linkStart}{code}");
            onShared(null);
        });

    private void OnOpened(string code, OpenInviteResult result)
    {
        _isOpening = false;
        if (!SocialUser.localUser.loggedIn)
            return; // the next login looks for the link again
        bool isFriend = SocialUser.localUser.friends[result.friendId]?.friendStatus == SocialUserFriendStatus.Friends;
        if (result.refused || isFriend)
            Remember(code);
        if (result.refused)
            TellWhyNot(result.errorMessage);
        if (result.error)
            _onLinkOpened?.Invoke(null, null, result.errorMessage);
        else if (!isFriend)
            _onLinkOpened?.Invoke(Read(code, result), new() { feature = inviteFeature }, null);
    }

    private void Remember(string code)
    {
        StoredSettings.Set(knownInviteKey, code);
        _openedLink = null;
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

    private static DeepLinkContent Read(string code, OpenInviteResult invite) =>
        new()
        {
            canonicalIdentifier = code,
            customMetadata = new() { ["friend_id"] = invite.friendId, ["friend_name"] = invite.friendName },
        };

    /// <summary>The text may hold the whole message.</summary>
    private static string? FindCode(string text) => InviteLink().Match(text) is { Success: true } link ? link.Groups["code"].Value : null;

    [GeneratedRegex(linkStart + "(?<code>[0-9A-Za-z_-]+)")]
    private static partial Regex InviteLink();
}
