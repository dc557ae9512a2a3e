using System.Globalization;
using BackendPlatform.Server;
using Game;
using Tests.OfNetwork;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfTanks;

/// <summary>A host and two clients fight with the shipped tanks, over a connection with 150 ms round trip and 2 % packet loss.</summary>
public class FightTests
{
    private const int players = 3;
    private const int fightSeconds = 20;
    private const int restSeconds = 9; // until abilities and buffs have ended
    private const int cogsPerSecond = 50;

    private static NetworkMatch Begin()
    {
        var match = new NetworkMatch(delay: 0.075, jitter: 0.01, loss: 0.02f, hosted: true, shippedScene: "Game") { clientFrames = 2 };
        match.server.Run(static () =>
        {
            BackendServerAPI.answerer = new AcceptAllBackend();
        });
        match.Join("1 Player 1");
        match.Join("2 Player 2");
        match.Advance(seconds: 2);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            peer.Run(static () =>
            {
                new SceneObject("Brawler").AddComponent<Brawler>();
            });
        return match;
    }

    [Test]
    public void AllPeersAgreeWheneverAFightRests()
    {
        using var match = Begin();
        Peer[] peers = [match.server, .. match.clients];
        int tanks = match.server.Run(static () => Game.Settings.Tank.enabledTanks.Count);
        for (int first = 0; first < tanks; first += players)
        {
            for (int i = 0; i < players; i++)
                peers[i].Run((first + i) % tanks, static tank => Brawler.instance.Begin(tank));
            match.Advance(seconds: 0.5);
            for (int second = 0; second < fightSeconds; second++)
            {
                match.server.Run(static () => SpawnAndFeed());
                match.Advance(seconds: 1);
            }
            foreach (var peer in peers)
                peer.Run(static () => Brawler.instance.Rest());
            match.Advance(seconds: restSeconds);
            var expected = match.server.Run(static () => Describe());
            TestContext.Out.WriteLine(expected);
            foreach (var client in match.clients)
                Assert.That(client.Run(static () => Describe()), Is.EqualTo(expected), client.name);
            match.server.Run(static () => DestroyTanks());
            match.Advance(seconds: 1);
        }
    }

    /// <summary>The screens must not go on listening to the old tank, which another player may get from the pool.</summary>
    [Test]
    public void AControllerLeavesItsTankEvenIfTheNextOneComesFirst()
    {
        using var match = Begin();
        foreach (var client in match.clients)
            client.Run(static () =>
            {
                Brawler.instance.Begin(tank: 0);
                TankPlayerController.localPlayerController!.onTankAdded += static _ => _tanks++;
                TankPlayerController.localPlayerController!.onTankRemoved += static _ => _tanks--;
            });
        match.Advance(seconds: 0.5);
        for (int life = 0; life < 3; life++)
        {
            match.server.Run(static () =>
            {
                DestroyTanks();
                SpawnAndFeed();
            });
            match.Advance(seconds: 2);
            Assert.That(match.clients.Select(static client => client.Run(static () => _tanks)), Is.All.EqualTo(1));
        }
    }

    private static int _tanks;

    /// <summary>On the host.</summary>
    private static void SpawnAndFeed()
    {
        int number = 0;
        foreach (var player in GetPlayers())
        {
            float angle = number++ * MathF.Tau / players;
            if (player.tank.isNull)
                player.SpawnTank(5 * MathF.Sin(angle), 5 * MathF.Cos(angle), force: true);
            player.tank.GiveResources(cogsPerSecond);
        }
    }

    private static void DestroyTanks()
    {
        foreach (var player in GetPlayers())
            player.tank.Damage(default, 100000);
    }

    private static string Describe()
    {
        var tanks = new List<PlayerTank>();
        Scenes.FindAll(tanks);
        var mines = new List<Mine>();
        Scenes.FindAll(mines);
        return string.Join('\n', tanks.Select(Describe).Order()) + $"\n{mines.Count(static mine => mine.isActive)} mines";
    }

    private static string Describe(PlayerTank tank)
    {
        var buffs = Enumerable.Range(0, tank.activeBuffs).Select(i => tank.GetActiveBuff(i).buff!.name);
        return string.Create(
                CultureInfo.InvariantCulture,
                $"{tank.displayName}: {tank.settings!.displayName}, {tank.level + 1} stars, {tank.resources} cogs, {tank.health} + {tank.shield} + {tank.overshield} health"
            )
            + (tank.shieldEffect!.visible ? ", bubble" : "")
            + (tank.invisible ? ", invisible" : "")
            + (tank.usingAbility ? ", uses its ability" : "")
            + string.Concat(buffs.Select(static buff => ", " + buff));
    }
}
