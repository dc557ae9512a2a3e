/*
 * Works in three stages that build on each other. FindPreferredRegion lists the servers and pings
 * one in each region, and the winner is kept in _preferredRegion for later calls.
 * FindPreferredLobby waits for that region if need be, lists its servers and lets
 * MatchFindingMagic put them in order. JoinMatch then walks through that order with
 * AttemptMatchConnect until a place is granted or the list ends. The pings, waits and delays run
 * as routines on the client.
 */
using BackendPlatform.ClientModels;
using BackendPlatform.Service;

namespace BackendPlatform.Client.Internal;

/// <summary>
/// A second, simpler matchmaker: the region with the lowest ping, then its servers from the fullest good one on. The game's own is
/// <see cref="Game.Matchmaking.Matchmaker"/>, and nothing in the game uses this one.
/// </summary>
internal sealed class LobbyChoice(BackendPlayFabClient client, GameServerRequests servers)
{
    private const int regionPings = 5;
    private const float pingCheckTimeout = 1;

    /// <summary>
    /// Null until a region has answered a ping. Calling FindPreferredRegion again measures anew and
    /// replaces it, possibly with null.
    /// </summary>
    private string? _preferredRegion;
    private List<string>? _regions;
    /// <summary>
    /// True from the request until the list fails or the measuring ends. It keeps a second
    /// measurement from starting, and DoFindPreferredLobby loops on it, so each way out has to
    /// clear it.
    /// </summary>
    private bool _findingPreferredRegion;

    public bool foundPreferredRegion => !string.IsNullOrEmpty(_preferredRegion);
    /// <summary>
    /// Tells that a measurement has finished, even if no region answered.
    /// </summary>
    public bool regionsLoaded => _regions != null;

    public void FindPreferredRegion()
    {
        if (_findingPreferredRegion)
            return;
        // Set before the request goes out, because the handling of the answer clears it.
        _findingPreferredRegion = true;
        servers.GetAvailableGamesList(
            answer =>
            {
                if (answer is null)
                    _findingPreferredRegion = false;
                else
                    client.StartRoutine(MeasureRegions(answer.games));
            },
            regionFilter: null
        );
    }

    /// <summary>Measures the emptiest open server of each region. An address family that gave no answer is not tried again.</summary>
    private Steps MeasureRegions(List<ServiceGame> games)
    {
        // The tag check must come before the grouping, which indexes the tag and would throw
        // without it. A group has at least one game, so MinBy finds one.
        var regions = games
            .Where(static game => game.gameServerStateEnum == GameServerState.Open && game.tags.ContainsKey("CustomRegion"))
            .GroupBy(static game => game.tags["CustomRegion"])
            .ToDictionary(static region => region.Key, static region => region.MinBy(static game => game.playerUserIds.Count)!);
        bool useIPV4 = true,
            useIPV6 = true;
        string? bestRegion = null;
        int bestPing = 0;
        foreach (var (region, game) in regions)
        {
            var result = new ClientSideMatchMakerResult(game);
            yield return Wait.For(client.StartRoutine(CalculatePingsForMatchmakeResult(result, useIPV4, useIPV6, regionPings)));
            // If the first region answers over IPv4 but not over IPv6, later regions are pinged
            // over IPv4 alone, which saves waiting for more timeouts.
            useIPV4 &= result.ipV4Ping > 0;
            useIPV6 &= result.ipV6Ping > 0;
            // A ping of 0 or less counts as no answer here. Only a strictly lower ping replaces
            // the best, so with 80, 50 and 50 the second region wins. bestPing means nothing until
            // bestRegion is set.
            if (result.minPing <= 0 || (bestRegion != null && result.minPing >= bestPing))
                continue;
            bestRegion = region;
            bestPing = result.minPing;
        }
        // The results are stored before the flag is cleared, so a waiting routine finds them
        // ready.
        _preferredRegion = bestRegion;
        _regions = [.. regions.Keys];
        _findingPreferredRegion = false;
    }

    private Steps CalculatePingsForMatchmakeResult(ClientSideMatchMakerResult result, bool useIPV4, bool useIPV6, int pingCount)
    {
        int port = result.gameInfo.serverPort ?? client.defaultServerPort;
        var ipV4 = new PingSeries(result.gameInfo.serverIPV4Address, port, pingCheckTimeout);
        if (useIPV4)
            yield return Wait.For(client.StartRoutine(ipV4.Run(pingCount)));
        var ipV6 = new PingSeries(result.gameInfo.serverIPV6Address, port, pingCheckTimeout);
        if (useIPV6)
            yield return Wait.For(client.StartRoutine(ipV6.Run(pingCount)));
        // Regions are compared by the average of several pings, unlike the choice of an address in
        // GameServerRequests, which takes the best.
        result.ipV4Ping = ipV4.average;
        result.ipV6Ping = ipV6.average;
    }

    /// <summary>The servers to try, in this order; null when no region or no list could be had.</summary>
    public void FindPreferredLobby(Action<List<MatchmadeLobby>?> onResult, MatchmakingSettings settings) =>
        client.StartRoutine(DoFindPreferredLobby(onResult, settings));

    private Steps DoFindPreferredLobby(Action<List<MatchmadeLobby>?> onResult, MatchmakingSettings settings)
    {
        // Starts a measurement or joins one already running, then looks once in each frame whether
        // it is over. The check is repeated below because measuring can end without a region.
        if (!foundPreferredRegion)
        {
            FindPreferredRegion();
            while (_findingPreferredRegion)
                yield return Wait.Frame;
        }
        if (!foundPreferredRegion)
            onResult(null);
        else
            servers.GetAvailableGamesList(
                answer => onResult(answer is null ? null : MatchFindingMagic(answer.games, settings)),
                _preferredRegion
            );
    }

    /// <summary>
    /// Puts servers in the order to try. Below low they are short of players, from low to high they
    /// are good, and from high to full they are crowded; at full or above they are left out. With
    /// low 4, high 8, full 10 and padding 1, counts of 2, 3, 5 and 9 give 5 waiting players and 4
    /// free places, so the order is 3, 2, 5, 9. Another server with 5 players makes 8 free places,
    /// and the order becomes 5, 5, 9, 3, 2.
    /// </summary>
    internal static List<MatchmadeLobby> MatchFindingMagic(List<ServiceGame> games, MatchmakingSettings settings)
    {
        int low = settings.minPreferredPlayersPerServer;
        int high = settings.maxPreferredPlayersPerServer;
        int full = settings.maxPlayersPerServer;
        int waitingPlayers = games.Where(game => Count(game) < low).Sum(Count);
        // The lower limit of 0 keeps a full server from cancelling the places of others: 10
        // players with padding 1 would otherwise count as -1.
        int freePlaces = games
            .Where(game => Count(game) >= low)
            .Sum(game => Math.Max(0, full - Count(game) - settings.availablePlayersPaddingPerServer));

        var left = games.ToList();
        var lobbies = new List<MatchmadeLobby>();
        // When the good servers cannot hold those waiting on short ones, the short ones are filled
        // first. Empty servers are not part of this step and come last.
        if (freePlaces < waitingPlayers)
            Take(from: 1, to: low, fullestFirst: true, retryJoin: true);
        Take(from: low, to: high, fullestFirst: true, retryJoin: true);
        // Crowded servers are tried from the emptiest on and not waited for, as retryJoin is
        // false.
        Take(from: high, to: full, fullestFirst: false, retryJoin: false);
        Take(from: 0, to: low, fullestFirst: true, retryJoin: true);
        return lobbies;

        static int Count(ServiceGame game) => game.playerUserIds.Count;

        // Includes from and excludes to, so neighbouring bands do not overlap. The list never
        // grows beyond maxAttemptedMatches, which earlier bands use up first. Taken games leave
        // the pool, because the last band covers the first one again and would list them twice.
        void Take(int from, int to, bool fullestFirst, bool retryJoin)
        {
            var band = left.Where(game => Count(game) >= from && Count(game) < to)
                .OrderBy(game => fullestFirst ? -Count(game) : Count(game))
                .Take(settings.maxAttemptedMatches - lobbies.Count)
                .ToList();
            lobbies.AddRange(band.ConvertAll(game => new MatchmadeLobby { lobbyId = game.lobbyId, retryJoin = retryJoin }));
            left.RemoveAll(band.Contains);
        }
    }

    /// <summary>Finds a server and takes a place on it.</summary>
    public void JoinMatch(Action<ClientMatchmakeResult>? onResult, MatchmakingSettings settings) =>
        FindPreferredLobby(
            lobbies =>
            {
                // Matches both null and an empty list, so index 0 exists below.
                if (lobbies is not [_, ..])
                    onResult?.Invoke(new() { error = true, errorMessage = "No Available Servers" });
                else
                    AttemptMatchConnect(lobbies, index: 0, attempts: 1, settings.maxJoinAttempts, onResult);
            },
            settings
        );

    /// <summary>
    /// Tries one lobby and decides from its result what comes next. attempts counts the tries on
    /// this lobby and starts again at 1 for the next. With maxAttempts 3 and a wait of 2000, the
    /// same lobby is asked up to three times, 2 seconds apart, before the next index. After the
    /// last lobby its result is handed on as it is, so the caller may get an error or merely no
    /// place.
    /// </summary>
    private void AttemptMatchConnect(
        List<MatchmadeLobby> lobbies,
        int index,
        int attempts,
        int maxAttempts,
        Action<ClientMatchmakeResult>? onResult
    ) =>
        servers.JoinMatch(
            lobbies[index].lobbyId,
            result =>
            {
                // Asking the same lobby again needs a request that worked, a positive wait time
                // and a band that allows retries.
                bool mayWait = !result.error && result.pollWaitTimeMS > 0 && lobbies[index].retryJoin;
                if (result.serverAvailable)
                    onResult?.Invoke(result);
                else if (mayWait && attempts < maxAttempts)
                    client.StartRoutine(
                        DelayedAttemptMatchConnect(
                            result.pollWaitTimeMS / 1000f,
                            () => AttemptMatchConnect(lobbies, index, attempts + 1, maxAttempts, onResult)
                        )
                    );
                else if (index + 1 < lobbies.Count)
                    AttemptMatchConnect(lobbies, index + 1, attempts: 1, maxAttempts, onResult);
                else
                    onResult?.Invoke(result);
            },
            getServerAddress: true
        );

    private static Steps DelayedAttemptMatchConnect(float delay, Action attempt)
    {
        yield return Wait.Seconds(delay);
        attempt();
    }

    internal sealed class ClientSideMatchMakerResult(ServiceGame gameInfo)
    {
        public readonly ServiceGame gameInfo = gameInfo;
        /// <summary>
        /// Both start at -1, which minPing treats as unanswered, so a result that was not measured
        /// has no address either.
        /// </summary>
        public int ipV4Ping = -1;
        public int ipV6Ping = -1;

        /// <summary>The lower answered ping; -1 when neither address answered.</summary>
        public int minPing =>
            ipV4Ping < 0 ? ipV6Ping
            : ipV6Ping < 0 ? ipV4Ping
            : Math.Min(ipV4Ping, ipV6Ping);

        /// <summary>The address that answered sooner, or null. Nothing uses it, because the server that is joined is asked again.</summary>
        public string? ip =>
            minPing < 0 ? null
            : minPing == ipV6Ping ? gameInfo.serverIPV6Address
            : gameInfo.serverIPV4Address;
    }
}
