/*
 * Sends listing and matchmaking requests and turns each answer or error into one callback value,
 * with null standing for a failed request inside the class. Matchmake and JoinMatch share
 * SendMatchmake and differ in how they read the status. Once a place is granted, ChooseAddress may
 * run as a routine on the client, ping both addresses of the server and report the better one. The
 * callbacks therefore come later than the call, and after the pings where an address is wanted.
 */
using BackendPlatform.ClientModels;
using BackendPlatform.Service;

namespace BackendPlatform.Client.Internal;

/// <summary>Lists game servers, and asks for places on them. None of it waits for the other requests of the client.</summary>
internal sealed class GameServerRequests(BackendPlayFabClient client, ServiceRequests requests)
{
    private const string gameMode = "Standard";
    private const float pingCheckTimeout = 1;

    /// <summary>The running servers, of one region or of all; null when the request failed.</summary>
    public void GetAvailableGamesList(Action<GamesAnswer?>? onResult, string? regionFilter) =>
        requests.Send<GamesAnswer, GamesAnswer?>(
            "GetCurrentGames",
            new GamesRequest
            {
                buildVersion = BuildSettings.settings?.serverCompatabilityVersion ?? "",
                gameMode = gameMode,
                tagFilter = new() { includes = [regionFilter is null ? [] : new() { ["CustomRegion"] = regionFilter }] },
            },
            static answer => answer,
            static error =>
            {
                // A failed listing is just logged, whereas a failed matchmaking request goes to
                // PlayFabErrorHandler.
                Log.Info(error.message);
                return null;
            },
            onResult,
            inOrder: false
        );

    /// <summary>Lets the backend choose a server.</summary>
    public void Matchmake(string buildVersion, string region, Action<ClientMatchmakeResult>? onResult) =>
        SendMatchmake(
            new()
            {
                buildVersion = buildVersion,
                region = region,
                gameMode = gameMode,
                startNewIfNoneFound = false,
            },
            answer =>
            {
                // No server or no free slot gives a result without the error set, so that the
                // caller can tell it from a failed request.
                if (answer is null)
                    onResult?.Invoke(new() { error = true });
                else if (answer.status is MatchmakeStatus.GameNotFound or MatchmakeStatus.NoAvailableSlots)
                    onResult?.Invoke(new());
                else
                    FinishGettingMatchmakingResult(answer, onResult);
            }
        );

    /// <param name="getServerAddress">Pings the server to find the better one of its addresses.</param>
    public void JoinMatch(string lobbyId, Action<ClientMatchmakeResult>? onResult, bool getServerAddress) =>
        SendMatchmake(
            new() { lobbyId = lobbyId },
            answer =>
            {
                // A place counts as granted only when the status is Complete. Otherwise the result
                // carries just the time to wait before asking again. Without getServerAddress the
                // address stays null and no ping is sent.
                if (answer is null)
                    onResult?.Invoke(new() { error = true });
                else if (answer.status != MatchmakeStatus.Complete)
                    onResult?.Invoke(new() { pollWaitTimeMS = GetPollWaitTime(answer) });
                else if (getServerAddress)
                    FinishGettingMatchmakingResult(answer, onResult);
                else
                    onResult?.Invoke(CreateMatchmakeResult(answer, address: null));
            }
        );

    private void SendMatchmake(MatchmakeRequest request, Action<MatchmakeAnswer?> onAnswer) =>
        requests.Send<MatchmakeAnswer, MatchmakeAnswer?>(
            "Matchmake",
            request,
            static answer => answer,
            static error =>
            {
                PlayFabErrorHandler.HandlePlayFabError(error);
                return null;
            },
            onAnswer,
            inOrder: false
        );

    /// <summary>
    /// A positive value invites the caller to ask again after that many milliseconds. Waiting with
    /// 2000 gives 2000; Waiting without a time, or another status, gives -1, which LobbyChoice
    /// takes as a reason to move on.
    /// </summary>
    private static int GetPollWaitTime(MatchmakeAnswer answer) =>
        answer.status == MatchmakeStatus.Waiting ? answer.pollWaitTimeMS ?? -1 : -1;

    private void FinishGettingMatchmakingResult(MatchmakeAnswer answer, Action<ClientMatchmakeResult>? onResult)
    {
        // The pings serve nothing but the callback, so without one they are skipped.
        if (onResult != null)
            client.StartRoutine(ChooseAddress(answer, onResult));
    }

    private Steps ChooseAddress(MatchmakeAnswer answer, Action<ClientMatchmakeResult> onResult)
    {
        int port = answer.serverPort ?? client.defaultServerPort;
        var ipV4 = new PingSeries(answer.serverIPV4Address, port, pingCheckTimeout);
        // The second series starts after the first has ended, so the two pings do not overlap.
        yield return Wait.For(client.StartRoutine(ipV4.Run(count: 1)));
        var ipV6 = new PingSeries(answer.serverIPV6Address, port, pingCheckTimeout);
        yield return Wait.For(client.StartRoutine(ipV6.Run(count: 1)));

        // A negative best means that no ping was answered. With neither address reachable the
        // granted place is reported as an error.
        if (ipV4.best < 0 && ipV6.best < 0)
            onResult(new() { error = true });
        else
        {
            // IPv4 wins if IPv6 gave no answer or was strictly slower. With 40 for IPv4 and 35 for
            // IPv6 the choice is IPv6, and a tie also goes to IPv6.
            bool useIPV4 = ipV6.best < 0 || (ipV4.best >= 0 && ipV4.best < ipV6.best);
            onResult(CreateMatchmakeResult(answer, useIPV4 ? answer.serverIPV4Address : answer.serverIPV6Address));
        }
    }

    /// <summary>
    /// The one place in this class that sets serverAvailable, so callers can rely on that flag to
    /// mean a granted place.
    /// </summary>
    private ClientMatchmakeResult CreateMatchmakeResult(MatchmakeAnswer answer, string? address) =>
        new()
        {
            serverAvailable = true,
            serverIPAddress = address,
            serverPort = answer.serverPort ?? client.defaultServerPort,
            serverTicket = answer.ticket ?? "",
            serverLobbyId = answer.lobbyId ?? "",
        };
}
