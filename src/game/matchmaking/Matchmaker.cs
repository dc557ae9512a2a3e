using BackendPlatform.Client;
using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Social;

namespace Game.Matchmaking;

/// <summary>
/// The running game servers as this client sees them: by region, with their pings and the player's friends on them. Finds the best
/// one and gets a ticket for it.
/// </summary>
public static partial class Matchmaker
{
    /// <summary>All regions or one of them were refreshed.</summary>
    public static event Action? onRefreshed;

    /// <summary>The nearest first.</summary>
    public static List<string> regionNames { get; } = [];
    public static Dictionary<string, Region> regions { get; private set; } = [];

    /// <summary>Those of all regions, by lobby id.</summary>
    public static Dictionary<string, Game> games { get; } = [];

    /// <summary>Otherwise the backend chooses the server.</summary>
    public static bool customMatchmakingEnabled => _settings.customMatchmakingEnabled;
    public static bool refreshing { get; private set; }

    /// <summary>Whether the last listing failed, so that nobody knows which games run.</summary>
    public static bool listingFailed { get; private set; }

    /// <summary>The region with the lowest ping; null when none answered.</summary>
    public static string? defaultRegionName { get; private set; }

    private static MatchmakingSettings _settings = new();

    static Matchmaker()
    {
        SocialUser.localUser.onLogInSuccess += OnLogin;
        SocialUser.localUser.friends.onRefreshed += UpdateFriends;
        if (SocialUser.localUser.loggedIn)
            OnLogin();
    }

    /// <summary>Makes sure that the matchmaker listens to logins.</summary>
    public static void Initialize() { }

    public static void OnLogin()
    {
        _settings = MatchmakingSettings.Read(SocialUser.localUser.titleData) ?? _settings;
        if (customMatchmakingEnabled)
            RefreshAllRegions();
        else
            Events.Raise(onRefreshed);
    }

    public static void RefreshAllRegions()
    {
        if (refreshing || !customMatchmakingEnabled)
            return;
        refreshing = true;
        BackendClientAPI.GetAvailableGamesList(static listing =>
        {
            listingFailed = listing is null;
            StartRoutine(Refresh(listing?.games ?? []));
        });
    }

    /// <summary>The old regions can be read until the new ones have been measured.</summary>
    private static Steps Refresh(List<ServiceGame> listing)
    {
        var newRegions = GetRegions(listing);
        foreach (var region in newRegions.Values)
            StartRoutine(region.CalculateBestPing());
        do yield return Wait.Frame;
        while (IsAnyRefreshing(newRegions));

        regions = newRegions;
        regionNames.Clear();
        regionNames.AddRange(regions.Keys);
        defaultRegionName = FindNearestRegion();
        regionNames.Sort(CompareRegions);
        UpdateGames();
        UpdateFriends();
        UpdateFriendGameIds();
        refreshing = false;
        Events.Raise(onRefreshed);
    }

    private static Dictionary<string, Region> GetRegions(List<ServiceGame> listing)
    {
        var found = new Dictionary<string, Region>();
        foreach (var listed in listing)
        {
            if (!listed.tags.TryGetValue(Region.tag, out var name) || Game.Create(listed) is not { } game)
                continue;
            if (!found.TryGetValue(name, out var region))
                found.Add(name, region = new(name));
            region.games.Add(game);
        }
        return found;
    }

    private static bool IsAnyRefreshing(Dictionary<string, Region> candidates)
    {
        foreach (var region in candidates.Values)
            if (region.refreshing)
                return true;
        return false;
    }

    private static string? FindNearestRegion()
    {
        Region? nearest = null;
        foreach (var region in regions.Values)
            if (region.valid && (nearest is null || region.ping < nearest.ping))
                nearest = region;
        return nearest?.name;
    }

    /// <summary>By ping; those that did not answer come last.</summary>
    private static int CompareRegions(string name0, string name1) => GetOrder(name0).CompareTo(GetOrder(name1));

    private static int GetOrder(string name) => regions.TryGetValue(name, out var region) && region.valid ? region.ping : int.MaxValue;

    private static void UpdateGames()
    {
        games.Clear();
        foreach (var region in regions.Values)
        foreach (var game in region.games)
            games[game.lobbyId] = game;
    }

    /// <summary>Finds the player's friends on all servers, which are preferred.</summary>
    public static void UpdateFriends()
    {
        foreach (var region in regions.Values)
            if (!region.refreshing)
                region.UpdateFriends();
    }

    /// <summary>As <see cref="UpdateFriends"/>, which a refresh of all regions does in the end anyway.</summary>
    public static void OnFriendsUpdated()
    {
        if (!refreshing)
            UpdateFriends();
    }

    /// <summary>Tells the friends list who plays where.</summary>
    private static void UpdateFriendGameIds()
    {
        var gameIds = new Dictionary<string, string>();
        foreach (var region in regions.Values)
        foreach (var game in region.games)
        foreach (var playerId in game.playerIds)
            gameIds.TryAdd(playerId, game.lobbyId);
        SocialUser.localUser.friends.RefreshOnlineStatuses(gameIds);
    }

    /// <summary>On the backend's client, which outlives scenes: a search or refresh must not end with the menu.</summary>
    private static Routine? StartRoutine(Steps steps) =>
        BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabClient>.instance.StartRoutine(steps);
}
