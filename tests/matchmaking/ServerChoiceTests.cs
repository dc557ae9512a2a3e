using BackendPlatform.Client;
using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Game.Matchmaking;

namespace Tests.OfMatchmaking;

/// <summary>Which game server a player is sent to, by the number of players on each.</summary>
public class ServerChoiceTests : EngineTest
{
    // 10 to 51 players are best, 64 are the most, and 5 places are kept free.
    [TestCase(new[] { 5, 8, 60 }, new[] { 8, 5, 60 }, Description = "no other server has room for the few")]
    [TestCase(new[] { 3, 30 }, new[] { 30, 3 })]
    [TestCase(new[] { 64, 53, 52, 51, 0 }, new[] { 51, 52, 53, 64, 0 })]
    public void TheMatchmakerFillsServersUpToAPleasantNumber(int[] players, int[] order)
    {
        var region = MakeRegion(players);
        region.UpdateFriends();
        Assert.That(region.games.ConvertAll(static game => game.playerIds.Count), Is.EqualTo(order));
    }

    [Test]
    public void AServerThatDoesNotAnswerComesLastAndANearOneBeforeAFarOne()
    {
        var region = MakeRegion([30, 0, 0]);
        region.games[0].ipV4Ping = region.games[0].ipV6Ping = -1;
        region.games[1].ipV4Ping = region.games[1].ipV6Ping = 90;
        region.UpdateFriends();
        Assert.That(region.games.ConvertAll(static game => game.ping), Is.EqualTo(new[] { 0, 90, -1 }));
    }

    [TestCase(new[] { 12, 30, 55, 60 }, new[] { 30, 12, 55 })]
    [TestCase(new[] { 5, 8, 60 }, new[] { 8, 5, 60 })]
    public void TheSimplerMatchmakerTriesAtMostThreeServers(int[] players, int[] order) =>
        Assert.That(
            LobbyChoice
                .MatchFindingMagic([.. players.Select(ListGame)], new MatchmakingSettings())
                .ConvertAll(static lobby => int.Parse(lobby.lobbyId)),
            Is.EqualTo(order)
        );

    [TestCase(40, 50, "v4")]
    [TestCase(40, 40, "v6")]
    [TestCase(40, -1, "v4")]
    [TestCase(-1, 40, "v6")]
    [TestCase(-1, -1, null)]
    public void TheSimplerMatchmakerPrefersTheAddressThatAnswersSooner(int ipV4Ping, int ipV6Ping, string? address) =>
        Assert.That(
            new LobbyChoice.ClientSideMatchMakerResult(new() { serverIPV4Address = "v4", serverIPV6Address = "v6" })
            {
                ipV4Ping = ipV4Ping,
                ipV6Ping = ipV6Ping,
            }.ip,
            Is.EqualTo(address)
        );

    [Test]
    public void AServerWithoutAnIPv4AddressIsJoinedByItsOtherOne()
    {
        var game = Matchmaker.Game.Create(new() { serverPort = 7777, serverPublicDNSName = "::1" })!;
        Matchmaker.Ticket? ticket = null;
        BackendClientAPI.connection = new FixedAnswer("""{"Time":0,"Answer":{"Status":"Complete","Ticket":"a place"}}""");
        game.GetTicket(found => ticket = found, null);
        RunFrames(2);
        BackendClientAPI.connection = new NoBackendConnection();
        Assert.That(ticket, Is.EqualTo(new Matchmaker.Ticket("::1", "", 7777, "a place", null)));
    }

    private static Matchmaker.Region MakeRegion(int[] players)
    {
        var region = new Matchmaker.Region("Local");
        region.games.AddRange(players.Select(static count => Matchmaker.Game.Create(ListGame(count))!));
        return region;
    }

    /// <summary>Its lobby id is the number of its players.</summary>
    private static ServiceGame ListGame(int players) =>
        new()
        {
            lobbyId = players.ToString(),
            serverPort = 7777,
            playerUserIds = [.. Enumerable.Range(1, players).Select(static id => id.ToString("X"))],
        };
}
