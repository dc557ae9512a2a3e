using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Game.Matchmaking;

public static partial class Matchmaker
{
    /// <summary>An attempt that took longer got no answer from the backend, and those for other servers would get none either.</summary>
    private const float longestAttempt = 8;

    /// <summary>All that is needed to join a server.</summary>
    /// <param name="ipV4">The first address to connect to.</param>
    /// <param name="ipV6">The second one; may be empty.</param>
    /// <param name="map">The scene that the server runs; null when the backend did not say.</param>
    public sealed record Ticket(string ipV4, string ipV6, int port, string ticket, string? map);

    /// <summary>Finds the best server of a region. One of the two callbacks is called, once.</summary>
    /// <param name="regionName">Empty for the nearest one.</param>
    public static void GetBestTicket(Action<Ticket>? successCallback, Action<string>? failureCallback, string? regionName)
    {
        if (!customMatchmakingEnabled)
        {
            BackendClientAPI.Matchmake(
                BuildSettings.settings?.serverCompatabilityVersion ?? "",
                result => OnMatchmade(result, successCallback, failureCallback)
            );
            return;
        }
        if (!regions.ContainsKey(string.IsNullOrEmpty(regionName) ? defaultRegionName ?? "" : regionName))
            RefreshAllRegions();
        StartRoutine(DelayedGetBestTicket(successCallback, failureCallback, regionName));
    }

    private static void OnMatchmade(ClientMatchmakeResult result, Action<Ticket>? successCallback, Action<string>? failureCallback)
    {
        if (result.error)
            failureCallback?.Invoke(result.errorMessage);
        else if (result.serverAvailable)
            successCallback?.Invoke(new(result.serverIPAddress ?? "", "", result.serverPort, result.serverTicket, map: null));
        else
            failureCallback?.Invoke("Server Unavailable");
    }

    /// <summary>The region of that name, otherwise the nearest one.</summary>
    private static Region? FindRegion(string? regionName) =>
        regions.GetValueOrDefault(regionName ?? "") ?? regions.GetValueOrDefault(defaultRegionName ?? "");

    private static Steps DelayedGetBestTicket(Action<Ticket>? successCallback, Action<string>? failureCallback, string? regionName)
    {
        while (refreshing)
            yield return Wait.Frame;
        if (FindRegion(regionName) is not { } region)
        {
            failureCallback?.Invoke(GetReason("No Valid Regions"));
            yield break;
        }
        region.Refresh();
        while (region.refreshing)
            yield return Wait.Frame;
        if (region.games.Count == 0) // its last server has ended, but another region may have places
        {
            RefreshAllRegions();
            while (refreshing)
                yield return Wait.Frame;
            region = FindRegion(regionName) ?? region;
        }
        if (region.games.Count > 0)
            AttemptGetRegionTicket(region, successCallback, failureCallback, gameIndex: 0);
        else
            failureCallback?.Invoke(GetReason("No Games In Region"));
    }

    /// <summary>Without an answer from the backend, nobody knows whether there are games.</summary>
    private static string GetReason(string nothingFound) => listingFailed ? "The backend cannot be reached." : nothingFound;

    /// <summary>Tries the games of a region from this one on.</summary>
    private static void AttemptGetRegionTicket(
        Region region,
        Action<Ticket>? successCallback,
        Action<string>? failureCallback,
        int gameIndex
    )
    {
        double start = Time.unscaledTime;
        region
            .games[gameIndex]
            .GetTicket(
                successCallback,
                error =>
                {
                    int next = gameIndex + 1;
                    if (error == "")
                        error = "Server Unavailable";
                    if (Time.unscaledTime - start > longestAttempt)
                        failureCallback?.Invoke(error);
                    else if (next >= region.games.Count)
                        failureCallback?.Invoke("All games in region failed: " + error);
                    else if (next < _settings.maxAttemptedMatches)
                        AttemptGetRegionTicket(region, successCallback, failureCallback, next);
                    else
                        failureCallback?.Invoke("Exceeded max attempted matches: " + error);
                }
            );
    }
}
