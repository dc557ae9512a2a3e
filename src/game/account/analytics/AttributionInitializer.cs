using Social;

namespace Game;

/// <summary>Tells the attribution service, which knows where players come from, who has logged in. Once in each run of the game.</summary>
public static class AttributionInitializer
{
    /// <summary>The program chooses it at its start; null without one.</summary>
    public static IAttributionService? service { get; set; }

    private static bool _initialized;
    private static bool _identityLinkSet;

    public static void Initialize()
    {
        if (_initialized)
            return;
        _initialized = true;
        SocialUser.localUser.onLogInSuccess += OnSocialUserLoggedIn;
    }

    private static void OnSocialUserLoggedIn()
    {
        if (_identityLinkSet)
            return;
        _identityLinkSet = true;
        if (service is not { } attribution || BuildSettings.settings is not { attributionId: not "" } build)
            return;
        attribution.SetAppId(build.attributionId);
        attribution.SetLogLevel(AttributionLogLevel.Information);
        attribution.Start();
        attribution.SetIdentityLinks(new Dictionary<string, string> { ["playfab"] = SocialUser.localUser.playerId! });
    }
}

public enum AttributionLogLevel
{
    None,
    Error,
    Information,
}

/// <summary>The platform that finds out where a player heard of the game.</summary>
public interface IAttributionService
{
    void SetAppId(string id);
    void SetLogLevel(AttributionLogLevel level);
    void Start();

    /// <param name="links">The player's ids in other services, by the service's name.</param>
    void SetIdentityLinks(IReadOnlyDictionary<string, string> links);
}
