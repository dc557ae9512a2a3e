using System.Numerics;
using System.Reflection;
using Game;
using Game.TankComponents;

namespace Tests.OfTanks;

public class LevelTests
{
    /// <summary>A tank of three levels, with 100, 120 and 150 health.</summary>
    private const string growing = """
        asset Dear : LevelProgressionTemplate   levelCosts=[0 100 250]
        asset Small : Strong                    stats={levelChargeMultiplier=1 abilityChargeMultiplier=1}
        asset Middle : Small                    stats={maxHealth=120 levelChargeMultiplier=0.5}
        asset Large : Small                     stats={maxHealth=150}
        asset Growth : LevelProgression         template=Dear
          levels=[{stats=Small collections=[LegsGuns]} {stats=Middle collections=[LegsGuns]} {stats=Large collections=[LegsGuns]}]
        asset Tank_Growing : Settings.Tank      levelProgression=Growth
        """;

    private static TankMatch Begin(int clients = 1, double delay = 0) => new(clients, delay, more: growing, tank: "Tank_Growing");

    /// <summary>The level-up of the first client's tank begins, which has 40 of 100 health.</summary>
    private static void LevelUpDamaged(TankMatch match)
    {
        match.server.Run(static () =>
        {
            TankMatch.GetTank(1).Damage(default, 60, predicted: false);
            TankMatch.GetTank(1).GiveResources(100);
        });
        match.Advance(seconds: 0.5);
        match.clients[0].Run(static () => Driver.tank!.LevelUp());
    }

    /// <summary>At the middle level, gains count half.</summary>
    [TestCase(0, 90, 90, 10)]
    [TestCase(0, 140, 100, 0)]
    [TestCase(1, 3, 101, 149)]
    [TestCase(1, 900, 250, 0)]
    [TestCase(2, 50, 250, 0)]
    [TestCase(9, 50, 250, 0)]
    [TestCase(-1, 50, 50, 50)]
    public void ResourcesCountUpToTheNextLevel(int level, int gain, int resources, int missing)
    {
        using var match = Begin();
        match.server.Run(
            (level, gain),
            static given =>
            {
                TankMatch.GetTank(1).ForceLevelUp(given.level);
                TankMatch.GetTank(1).GiveResources(given.gain);
            }
        );
        Assert.That(
            match.server.Run(static () => (TankMatch.GetTank(1).resources, TankMatch.GetTank(1).resourcesNeededForNextLevel)),
            Is.EqualTo((resources, missing))
        );
    }

    /// <summary>At a round trip of 0 and of 150 ms. The key is held all the time.</summary>
    [TestCase(0), TestCase(0.075)]
    public void OwnersDriveOnAfterALevelUpWithoutAJump(double delay)
    {
        const float longestStep = 6 / 50f + 0.001f;
        using var match = Begin(delay: delay);
        match.server.Run(static () => TankMatch.GetTank(1).GiveResources(100));
        match.Advance(seconds: 0.3);
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitX);
        match.Advance(seconds: 0.5);
        match.clients[0].Run(static () => Driver.tank!.LevelUp());
        float start = match.clients[0].Run(static () => Driver.tank!.localPosition.X),
            place = start;
        int rest = 0;
        for (int i = 0; i < 125; i++)
        {
            match.Advance(frames: 1);
            float next = match.clients[0].Run(static () => Driver.tank!.localPosition.X);
            Assert.That(next - place, Is.InRange(-0.001f, longestStep), "frame " + i);
            rest += next - place < 0.001f ? 1 : 0;
            place = next;
        }
        Assert.That(rest, Is.InRange(59, 72), "1.2 seconds, and what the request takes");
        Assert.That(place - start, Is.GreaterThan(3));
        Assert.That(match.clients[0].Run(static () => (Driver.tank!.level, TankPrediction.positionAdjustmentCount)), Is.EqualTo((1, 0)));
    }

    [Test]
    public void EveryoneSeesTheNewLevel()
    {
        using var match = Begin(clients: 2, delay: 0.05);
        LevelUpDamaged(match);
        match.Advance(seconds: 0.6);
        match.server.Run(static () => TankMatch.GetTank(1).Damage(default, 60, predicted: false)); // it is invincible
        match.Advance(seconds: 1.5);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => Describe(TankMatch.GetTank(1))), Is.EqualTo("level 1, 100 of 250, health 120"), peer.name);
        Assert.That(match.server.Run(static () => TankMatch.GetPlayer(1).stars), Is.EqualTo(2));
    }

    [Test]
    public void ATankHealedUntilItLevelsUpIsFullForEveryone()
    {
        using var match = Begin(clients: 2, delay: 0.05);
        LevelUpDamaged(match);
        for (int frame = 0; frame < 25; frame++)
        {
            match.server.Run(static () => TankMatch.GetTank(1).GiveHealth(default, 1, vampire: false));
            match.Advance(frames: 1);
        }
        match.Advance(seconds: 0.5);
        Assert.That(match.clients.Select(static client => client.Run(static () => TankMatch.GetTank(1).health)), Is.All.EqualTo(120));
    }

    /// <summary>Their clients hear at once of the level-up and of a later hit.</summary>
    [Test]
    public void PlayersWhoseGamesStallDuringALevelUpSeeTheRightHealth()
    {
        const int frames = 100;
        using var match = Begin(clients: 2, delay: 0.05);
        LevelUpDamaged(match);
        match.Advance(frames: 5);
        Peer[] stalled = [.. match.clients];
        match.clients.Clear();
        match.Advance(frames: frames - 20);
        match.server.Run(static () => TankMatch.GetTank(1).Damage(default, 30, predicted: false));
        match.Advance(frames: 20);
        foreach (var client in stalled)
            client.RunFrame(frames / 50.0);
        match.clients.AddRange(stalled);
        match.Advance(seconds: 0.5);
        foreach (var peer in (Peer[])[match.server, .. stalled])
            Assert.That(peer.Run(static () => Describe(TankMatch.GetTank(1))), Is.EqualTo("level 1, 100 of 250, health 90"), peer.name);
    }

    private static string Describe(PlayerTank tank) =>
        $"level {tank.level}, {tank.resources} of {tank.nextLevelResourceRequirement}, health {tank.health}";

    /// <summary>The tank comes into view in each frame until the level-up has begun, and then in some.</summary>
    [Test]
    public void WhoeverComesDuringALevelUpSeesTheRightTank()
    {
        using var match = Begin(clients: 2);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            peer.Run(static () =>
            {
                TankMatch.GetTank(1).avatarScale = new(1, 1.5f);
            });
        for (int frame = 0; frame < 80; frame += frame < 12 ? 1 : 9)
        {
            MoveTank(match, 2, x: 200);
            match.server.Run(static () =>
            {
                TankMatch.GetTank(1).ForceLevelUp(0);
                TankMatch.GetTank(1).GiveResources(100);
                TankMatch.GetTank(1).Damage(default, 60, predicted: false);
            });
            match.Advance(seconds: 0.5);
            Assert.That(
                match.clients[1].Run(static () => TankMatch.GetPlayers().All(static player => player.id.localOwner)),
                "out of sight"
            );
            match.server.Run(static () => TankMatch.GetTank(1).LevelUp());
            match.Advance(frame);
            MoveTank(match, 2, x: 0);
            match.Advance(seconds: 2.2);
            Assert.That(
                match.clients[1].Run(static () => Describe(TankMatch.GetTank(1))),
                Is.EqualTo("level 1, 100 of 250, health 120"),
                $"frame {frame}"
            );
            Assert.That(
                match.clients[1].Run(static () => TankMatch.GetTank(1).avatar!.transform.localScale.X),
                Is.EqualTo(1.25f),
                $"frame {frame}"
            );
        }
    }

    /// <summary>After a lost packet, the tank's first state and the message about its level-up arrive together.</summary>
    [Test]
    public void ALevelUpIsSeenEvenIfTheTankIsNotShownYet()
    {
        using var match = Begin(clients: 2, delay: 0.05);
        MoveTank(match, 2, x: 200);
        match.server.Run(static () => TankMatch.GetTank(1).GiveResources(100));
        match.Advance(seconds: 1);
        MoveTank(match, 2, x: 0);
        match.relay.delay = 0.5;
        match.Advance(frames: 1);
        match.relay.delay = 0.05;
        match.server.Run(static () => TankMatch.GetTank(1).LevelUp());
        match.Advance(seconds: 2.5);
        Assert.That(match.clients[1].Run(static () => Describe(TankMatch.GetTank(1))), Is.EqualTo("level 1, 100 of 250, health 120"));
    }

    [Test]
    public void ATankThatSpawnsWithAHigherLevelKeepsItsSize()
    {
        using var match = Begin();
        match.Destroy(1, killer: 0);
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            TankMatch.GetPlayer(1).SpawnTank(0, 0, force: true);
            TankMatch.GetTank(1).avatarScale = new(1, 1.5f);
            TankMatch.GetTank(1).ForceLevelUp(2);
        });
        match.Advance(seconds: 2);
        Assert.That(match.server.Run(static () => TankMatch.GetTank(1).avatar!.transform.localScale.X), Is.EqualTo(1.5f));
    }

    private static void MoveTank(TankMatch match, int number, float x) =>
        match.server.Run(
            (number, x),
            static to =>
            {
                TankMatch.GetTank(to.number).transform.position = new(to.x, 0, 0);
            }
        );

    [Test]
    public void ATankThatGoesDuringItsLevelUpReportsTheEnd()
    {
        using var match = Begin();
        match
            .clients[0]
            .Run(static () =>
            {
                Driver.tank!.onLevelUpStarted += static () => _levelUps++;
                Driver.tank!.onLevelUpEnded += static () => _levelUps--;
            });
        match.server.Run(static () =>
        {
            TankMatch.GetTank(1).GiveResources(100);
            TankMatch.GetTank(1).LevelUp();
        });
        match.Advance(seconds: 0.5);
        Assert.That(match.clients[0].Run(static () => _levelUps), Is.EqualTo(1));
        match.server.Run(static () => NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(TankMatch.GetTank(1)));
        match.Advance(seconds: 0.5);
        Assert.That(match.clients[0].Run(static () => _levelUps), Is.Zero);
    }

    private static int _levelUps;

    /// <summary>The client believes that it can pay, and asks in every frame.</summary>
    [Test]
    public void AChangedClientGetsNoStarThatItHasNotPaidFor()
    {
        using var match = Begin(delay: 0.05);
        match.server.Run(static () => TankMatch.GetTank(1).GiveResources(99));
        match.Advance(seconds: 0.3);
        for (int i = 0; i < 50; i++)
        {
            match.clients[0].Run(static () => RequestLevelUp(Driver.tank!));
            match.Advance(frames: 1);
        }
        Assert.That(match.server.Run(static () => Describe(TankMatch.GetTank(1))), Is.EqualTo("level 0, 99 of 100, health 100"));
        match.server.Run(static () => TankMatch.GetTank(1).GiveResources(1));
        for (int i = 0; i < 150; i++)
        {
            match.clients[0].Run(static () => RequestLevelUp(Driver.tank!));
            match.Advance(frames: 1);
        }
        Assert.That(match.server.Run(static () => TankMatch.GetTank(1).level), Is.EqualTo(1));
    }

    private static void RequestLevelUp(PlayerTank tank) =>
        (
            (NetworkWorldIdMessageHandlerDelayed<EmptyRequest>)
                typeof(PlayerTank).GetField("_levelUpRequestHandler", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(tank)!
        ).QueueMessage();

    /// <summary>The server's tank has lost what its owner wants to pay with.</summary>
    [Test]
    public void AnOwnerWhoseLevelUpIsRefusedDrivesOn()
    {
        using var match = Begin(delay: 0.05);
        match.server.Run(static () => TankMatch.GetTank(1).GiveResources(100));
        match.Advance(seconds: 0.3);
        match.server.Run(static () => TankMatch.GetTank(1).ForceLevelUp(2));
        match.clients[0].Run(static () => Driver.tank!.LevelUp());
        match.Advance(seconds: 0.9);
        Assert.That(match.clients[0].Run(static () => Driver.tank!.invincible));
        match.Advance(seconds: 0.4);
        match.clients[0].Run(static () => Driver.instance.move = Vector2.UnitY);
        match.Advance(seconds: 0.5);
        Assert.That(match.clients[0].Run(static () => Driver.tank!.localPosition.Y), Is.GreaterThan(0.5));
    }
}
