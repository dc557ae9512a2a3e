using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Social;

namespace Game.Matchmaking;

public static partial class Matchmaker
{
    /// <summary>One running game server.</summary>
    public sealed class Game
    {
        private const int pingAttempts = 3;
        private const float pingTimeout = 0.6f;
        private const string serverUnavailable = "Server Unavailable";

        public string name { get; private init; } = "";
        public string? map { get; private init; }
        public string ipV4Address { get; private init; } = "";

        /// <summary>Empty for a server without one.</summary>
        public string ipV6Address { get; private init; } = "";
        public int port { get; private init; }
        public string lobbyId { get; private init; } = "";
        public List<string> playerIds { get; private init; } = [];

        /// <summary>The player's friends among them.</summary>
        public List<SocialUserFriend> friends { get; } = [];

        /// <summary>In milliseconds; -1 when there was no answer, and 0 as long as nobody measured it.</summary>
        public int ipV4Ping { get; internal set; }
        public int ipV6Ping { get; internal set; }
        public int ping => GetLowest(ipV4Ping, ipV6Ping);
        public bool valid => ping >= 0;
        public int maxPlayers => _settings.maxPlayersPerServer;
        public bool calculatingPing { get; private set; }

        private int _remainingJoinAttempts;

        /// <summary>Null for a listing without a port, which nobody could join.</summary>
        internal static Game? Create(ServiceGame listed) =>
            listed.serverPort is not { } port
                ? null
                : new()
                {
                    name = listed.tags.GetValueOrDefault("ServerHostName", ""),
                    map = listed.tags.GetValueOrDefault("Map"),
                    ipV4Address = listed.serverIPV4Address ?? "",
                    ipV6Address = listed.serverPublicDNSName ?? "",
                    port = port,
                    lobbyId = listed.lobbyId,
                    playerIds = listed.playerUserIds,
                };

        internal void UpdateFriends()
        {
            friends.Clear();
            foreach (var playerId in playerIds)
                if (SocialUser.localUser.friends[playerId] is { } friend)
                    friends.Add(friend);
        }

        internal Steps CalculatePings()
        {
            if (calculatingPing)
                yield break;
            calculatingPing = true;
            ipV4Ping = ipV6Ping = -1;
            var ipV4 = new PingSeries(ipV4Address, port, pingTimeout);
            yield return Wait.For(StartRoutine(ipV4.Run(pingAttempts)));
            ipV4Ping = ipV4.best;
            var ipV6 = new PingSeries(ipV6Address, port, pingTimeout);
            yield return Wait.For(StartRoutine(ipV6.Run(pingAttempts)));
            ipV6Ping = ipV6.best;
            calculatingPing = false;
        }

        /// <summary>Asks for a place on this server. One of the two is called, once.</summary>
        public void GetTicket(Action<Ticket>? successCallback, Action<string>? failureCallback)
        {
            if (!valid)
            {
                failureCallback?.Invoke(serverUnavailable);
                return;
            }
            _remainingJoinAttempts = _settings.maxJoinAttempts;
            AttemptGetTicket(successCallback, failureCallback);
        }

        private void AttemptGetTicket(Action<Ticket>? successCallback, Action<string>? failureCallback) =>
            BackendClientAPI.JoinMatch(
                lobbyId,
                result => OnJoinAnswered(result, successCallback, failureCallback),
                getServerAddress: false
            );

        private void OnJoinAnswered(ClientMatchmakeResult result, Action<Ticket>? successCallback, Action<string>? failureCallback)
        {
            if (result.serverAvailable)
            {
                successCallback?.Invoke(CreateTicket(result.serverTicket));
                return;
            }
            _remainingJoinAttempts--;
            if (!result.error && result.pollWaitTimeMS > 0 && _remainingJoinAttempts > 0)
                StartRoutine(DelayedJoinMatch(successCallback, failureCallback, result.pollWaitTimeMS / 1000f));
            else
                failureCallback?.Invoke(result.error ? result.errorMessage : "Server May Be Full");
        }

        private Ticket CreateTicket(string ticket) =>
            ipV4Address == "" ? new(ipV6Address, "", port, ticket, map) : new(ipV4Address, ipV6Address, port, ticket, map);

        private Steps DelayedJoinMatch(Action<Ticket>? successCallback, Action<string>? failureCallback, float delay)
        {
            yield return Wait.Seconds(delay);
            AttemptGetTicket(successCallback, failureCallback);
        }
    }
}
