namespace Game;

/// <summary>What a link leads to.</summary>
public sealed class DeepLinkContent
{
    public string canonicalIdentifier = "";
    public string title = "";
    public DateTime expiryDate;

    /// <summary>Of an opened link: the control parameters that it was shared with.</summary>
    public Dictionary<string, string>? customMetadata;
}

public sealed class DeepLinkProperties
{
    public string feature = "";
    public Dictionary<string, string> controlParameters = [];
}

/// <summary>The platform that makes links into the game, and tells which one it was opened with.</summary>
public interface IDeepLinkService
{
    /// <param name="onLinkOpened">Called in a later frame, with the error's text or null. Never called without a link.</param>
    void Start(Action<DeepLinkContent?, DeepLinkProperties?, string?> onLinkOpened);

    /// <summary>The player has come back to the menu, perhaps with a link that the service does not hear of by itself.</summary>
    void LookForLink() { }

    /// <summary>The player has answered what an opened link asks. Until then the service may bring it again.</summary>
    void OnLinkAnswered(DeepLinkContent content) { }

    /// <param name="onShared">With the error's text or null.</param>
    void Share(DeepLinkContent content, DeepLinkProperties properties, string message, Action<string?> onShared);
}

internal sealed class NoDeepLinks : IDeepLinkService
{
    public void Start(Action<DeepLinkContent?, DeepLinkProperties?, string?> onLinkOpened) { }

    public void Share(DeepLinkContent content, DeepLinkProperties properties, string message, Action<string?> onShared) =>
        MainThread.Post(() => onShared("Links are not available."));
}
