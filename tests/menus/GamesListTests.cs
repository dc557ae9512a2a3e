/*
 * Checks the menu's list of running games against dedicated servers that run as peers of a
 * MatchmadeMatch. The match owns the clock: after each action a test calls Advance, so that
 * registrations, logins and refreshes can go through before anything is read. The client's rows
 * come from the MenuVariables collection, which is filled from the games known to Matchmaker.
 * Tests reach both through player.Run, where the client's own statics are visible.
 */
using BackendPlatform.Server;
using Game;
using Game.Matchmaking;
using Tests.OfMatchmaking;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>The menu's list of running games, with two dedicated servers.</summary>
public sealed class GamesListTests
{
    private static GlobalVariableCollection variables => GlobalVariableCollection.variableCollections["MenuVariables"]!;
    private static List<Matchmaker.Game> games => Matchmaker.regions["Local"].games;

    [Test]
    public void AClickJoinsTheServerOfItsRow()
    {
        using var match = new MatchmadeMatch();
        var servers = new[] { match.StartServer(), match.StartServer() };
        // Both servers need this time to register before the client logs in and asks for the list.
        match.Advance(seconds: 2);
        var player = match.AddClient();
        match.Advance(seconds: 3);
        player.Run(static () =>
            PlaySession.Find<Button>().Single(static button => button.sceneObject.name == "Games").OnPointerClick(new())
        );
        match.Advance(seconds: 3);
        int port = player.Run(static () =>
        {
            Assert.That(variables.customObjectListVariables["games"]!.count, Is.EqualTo(2));
            // The port is noted before the order changes. After Reverse this game stands at index
            // 0 while its row is still the second, so a row that joined by its index would lead to
            // the other server.
            int second = games[1].port;
            games.Reverse(); // as a refresh of the friends may
            PlaySession.Find<Button>().FindAll(static button => button.sceneObject.path.EndsWith("GameRow/Join"))[1].OnPointerClick(new());
            return second;
        });
        Assert.That(match.WaitForEnd(player), Is.EqualTo("in a match"));
        // Single also fails when both servers or neither have exactly one player.
        var joined = servers.Single(server => server.Run(static () => TankPlayer.playerCount) == 1);
        Assert.That(joined.Run(static () => NetworkTransportManager.instance.localPort), Is.EqualTo(port));

        player.Run(static () => MenuVariableUpdater.LoadMenu());
        match.Advance(seconds: 1);
        // Coming back from a match must leave the list closed, although it was open when the
        // player joined.
        Assert.That(player.Run(static () => variables.GetBool("viewingAvailableGames")), Is.False);
    }

    [Test]
    public void TheListFollowsServersThatStartAndEndAfterTheLogin()
    {
        using var match = new MatchmadeMatch();
        var player = match.AddClient();
        match.Advance(seconds: 3);
        Assert.That(CountListedGames(match, player), Is.Zero);
        var server = match.StartServer();
        match.Advance(seconds: 2);
        Assert.That(CountListedGames(match, player), Is.EqualTo(1));
        server.Run(static () => BackendServerAPI.DeregisterServer());
        match.Advance(seconds: 1);
        // The row disappears after the client has asked again; the server's farewell alone is not
        // relied on here.
        player.Run(static () => Matchmaker.RefreshAllRegions()); // as after a match
        match.Advance(seconds: 3);
        Assert.That(CountListedGames(match, player), Is.Zero);
    }

    [Test]
    public void ALostConnectionIsNotShownAsAnEmptyRegion()
    {
        using var match = new MatchmadeMatch();
        match.StartServer();
        match.Advance(seconds: 2);
        var player = match.AddClient();
        match.Advance(seconds: 3);
        // Only the request for the current games is lost, so the login and the rest of the menu
        // keep working. The window must then say that the games are unknown.
        match.losesRequest = static (path, _) => path.EndsWith("GetCurrentGames");
        match.Do(player, "click PlayPage/Games", "await Window/Unknown");
        match.losesRequest = null;
        match.Do(player, "press Escape", "wait 0.5", "click PlayPage/Games", "await GameRow/Join");
    }

    private static int CountListedGames(MatchmadeMatch match, Peer player)
    {
        // Opening the list is what starts a refresh, and three seconds let it finish. It is closed
        // again before counting, so that the next call opens it anew.
        player.Run(static () => variables.Set("viewingAvailableGames", true));
        match.Advance(seconds: 3);
        return player.Run(static () =>
        {
            variables.Set("viewingAvailableGames", false);
            return variables.customObjectListVariables["games"]!.count;
        });
    }
}
