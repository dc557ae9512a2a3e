using BackendPlatform.Client;
using BackendPlatform.Server;
using Game;

namespace Tests.OfMatchmaking;

/// <summary>What a dedicated server does beside the match.</summary>
public class ServerTests
{
    private static string _leader = "";
    private static bool _isKnown;

    [Test]
    public void AKillBetweenTwoPlayersCountsOnTheLeaderboard()
    {
        using var match = new MatchmadeMatch();
        var server = match.StartServer();
        match.Advance(seconds: 2);
        var winner = match.AddClient();
        foreach (var client in new[] { winner, match.AddClient() })
            Assert.That(match.Play(client), Is.EqualTo("in a match"));
        match.Advance(seconds: 1);
        server.Run(static () =>
        {
            for (int i = 0; i < TankPlayer.playerCount; i++)
                TankPlayer.GetPlayer(i).SpawnTank(0, 0, force: true);
        });
        match.Advance(seconds: 3);
        server.Run(static () => TankPlayer.GetPlayer(1).tank.Damage(new(TankPlayer.GetPlayer(0)), 100000));
        match.Advance(seconds: 1);

        winner.Run(static () =>
            BackendClientAPI.GetLeaderboard(
                "Kills_Daily",
                0,
                10,
                static result => _leader = string.Join(' ', result.players!.Select(static row => $"{row.playerId} {row.statValue}"))
            )
        );
        match.Advance(seconds: 0.1);
        Assert.That(winner.Run(static () => _leader), Is.EqualTo(server.Run(static () => TankPlayer.GetPlayer(0).userId) + " 1"));
    }

    [Test]
    public void AServerEndsAtItsHourWhenTheLastPlayerHasLeft()
    {
        using var match = new MatchmadeMatch(); // at noon
        var server = match.StartServer(restartHour: "13");
        match.Advance(seconds: 2);
        var early = match.AddClient();
        Assert.That(match.Play(early), Is.EqualTo("in a match"));

        match.backend.time.Advance(TimeSpan.FromMinutes(51));
        match.Advance(seconds: 11); // until it hears of the time
        Assert.That(
            match.Play(match.AddClient()),
            Is.EqualTo("No Valid Regions: Please try again"),
            "nobody comes so shortly before the hour"
        );

        match.backend.time.Advance(TimeSpan.FromMinutes(10));
        match.Advance(seconds: 11);
        Assert.That(server.Run(static () => Device.exitCode), Is.Null, "somebody still plays");
        early.Run(static () => MenuVariableUpdater.LoadMenu());
        match.Advance(seconds: 1);
        Assert.That(server.Run(static () => Device.exitCode), Is.Zero);
    }

    [Test]
    public void AMatchOutlivesARestartOfTheBackend()
    {
        var folder = Directory.CreateTempSubdirectory("backend").FullName;
        using (var match = new MatchmadeMatch(database: Path.Combine(folder, "players.db")))
        {
            var server = match.StartServer();
            match.Advance(seconds: 2);
            Assert.That(match.Play(match.AddClient()), Is.EqualTo("in a match"));
            match.RestartBackend();
            match.Advance(seconds: 11);
            server.Run(static () =>
                BackendServerAPI.GetPlayerCombinedInfo(TankPlayer.GetPlayer(0).userId!, static result => _isKnown = !result.error)
            );
            match.Advance(seconds: 0.1);
            Assert.That(server.Run(static () => _isKnown), "it may reward its players again");
            Assert.That(match.Play(match.AddClient()), Is.EqualTo("in a match"), "and is listed");
            match.Advance(seconds: 0.5); // a client hears of the others before the server has made its own player
            Assert.That(server.Run(static () => TankPlayer.playerCount), Is.EqualTo(2));
        }
        Directory.Delete(folder, recursive: true);
    }

    [Test]
    public void TheRestartComesAtTheNextSuchHour()
    {
        var noon = new DateTime(2026, 1, 1, 12, 0, 0);
        Assert.That(ServerShutdown.GetNextTime(noon, 12), Is.EqualTo(noon));
        Assert.That(ServerShutdown.GetNextTime(noon.AddTicks(1), 12), Is.EqualTo(noon.AddDays(1)));
        Assert.That(ServerShutdown.GetNextTime(noon, 23), Is.EqualTo(noon.AddHours(11)));
    }

    [Test]
    public void TheStatusFileFollowsTheNumberOfPlayers()
    {
        var folder = Directory.CreateTempSubdirectory("status").FullName;
        StoredSettings.Open(folder);
        var state = new NetworkGameStateFile(TankGameInitializer.gameStateFilePath);
        var file = folder + TankGameInitializer.gameStateFilePath;
        foreach (int players in new[] { 0, 5 })
        {
            state.SetPlayerCount(players);
            SpinWait.SpinUntil(() => File.Exists(file) && File.ReadAllText(file) == $"players {players}\n", TimeSpan.FromMinutes(1));
            Assert.That(File.ReadAllText(file), Is.EqualTo($"players {players}\n"));
        }
        state.Stop();
        StoredSettings.StopSaving();
        Directory.Delete(folder, recursive: true);
    }
}
