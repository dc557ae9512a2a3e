using System.Text.RegularExpressions;
using BackendPlatform.Client;

namespace Game;

/// <summary>
/// Stands in for a deep-link service: an invite is a text on the clipboard, which the friend gives to the game at its start. The
/// backend knows who sent it.
/// </summary>
/// <param name="openedLink">The text that the game was started with; null without one.</param>
public sealed partial class ClipboardLinks(string? openedLink) : IDeepLinkService
{
    private const string inviteFeature = "Invite";
    private const string linkStart = "skirmora:invite/";

    public void Start(Action<DeepLinkContent?, DeepLinkProperties?, string?> onLinkOpened)
    {
        if (openedLink == null)
            return;
        if (InviteLink().Match(openedLink) is not { Success: true } link)
        {
            MainThread.Post(() => onLinkOpened(null, null, "This is no link into the game."));
            return;
        }
        BackendClientAPI.OpenInvite(
            link.Groups["code"].Value,
            result =>
            {
                if (result.error)
                    onLinkOpened(null, null, result.errorMessage);
                else
                    onLinkOpened(Read(result.friendId, result.friendName), new() { feature = inviteFeature }, null);
            }
        );
    }

    public void Share(DeepLinkContent content, DeepLinkProperties properties, string message, Action<string?> onShared) =>
        BackendClientAPI.CreateInvite(code =>
        {
            if (code == null)
            {
                onShared("The backend made no invite.");
                return;
            }
            Platform.CopyText($"{message} {linkStart}{code}");
            onShared(null);
        });

    private static DeepLinkContent Read(string friendId, string friendName) =>
        new()
        {
            customMetadata = new() { ["friend_id"] = friendId, ["friend_name"] = friendName },
        };

    /// <summary>The text may hold the whole message.</summary>
    [GeneratedRegex(linkStart + "(?<code>[0-9A-Za-z_-]+)")]
    private static partial Regex InviteLink();
}
