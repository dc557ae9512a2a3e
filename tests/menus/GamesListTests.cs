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
            int second = games[1].port;
            games.Reverse(); // as a refresh of the friends may
            PlaySession.Find<Button>().FindAll(static button => button.sceneObject.path.EndsWith("GameRow/Join"))[1].OnPointerClick(new());
            return second;
        });
        Assert.That(match.WaitForEnd(player), Is.EqualTo("in a match"));
        var joined = servers.Single(server => server.Run(static () => TankPlayer.playerCount) == 1);
        Assert.That(joined.Run(static () => NetworkTransportManager.instance.localPort), Is.EqualTo(port));

        player.Run(static () => MenuVariableUpdater.LoadMenu());
        match.Advance(seconds: 1);
        Assert.That(player.Run(static () => variables.GetBool("viewingAvailableGames")), Is.False);
    }
}
