using App;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfTanks;

/// <summary>The nine tanks use their abilities side by side, with the content as the game ships it.</summary>
public class AbilityContentTests : EngineTest
{
    [TearDown]
    public void LeaveTheMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    [Test]
    public void EveryTankHasAnAbilityThatEndsWithAllThatItMade()
    {
        Play.OpenContent();
        var used = Spawn(Game.Settings.Tank.enabledTanks);
        foreach (var tank in used)
        {
            tank.GiveResources(1000);
            tank.UseAbility();
            Assert.That(tank.usingAbility, tank.settings!.displayName);
        }
        RunFrames(32);
        Assert.That(CountItems(), Is.GreaterThan(10), "marbles, horses and rockets");
        RunFrames(28 * 64);
        Assert.That((used.Count(static tank => tank.usingAbility || tank.activeBuffs > 0), CountItems()), Is.EqualTo((0, 0)));
    }

    [Test]
    public void EachBubbleTakes100DamageAndThenBurstsWithoutOtherOvershield()
    {
        Play.OpenContent();
        var pip = Spawn([Resources.Load<Game.Settings.Tank>("Tank_StandardShield")!])[0];
        var slow = Resources.LoadAll<TankBuff>().First(static buff => buff.name == "Threaded");
        foreach (var (found, damage, left) in new[] { (0, 0, 0), (0, 60, 0), (30, 60, 30), (0, 110, 20) })
        {
            pip.GiveOvershield(default, found);
            int before = pip.overshield;
            pip.AddBuff(slow); // begins a moment later, before the one that makes room for the bubble
            pip.GiveResources(1000);
            pip.UseAbility();
            RunFrames(4 * 64);
            Assert.That(pip.overshield, Is.EqualTo(before + 100));
            pip.Damage(default, damage, predicted: false);
            RunFrames(2 * 64);
            Assert.That(pip.overshield, Is.EqualTo(left));
        }
    }

    /// <summary>Side by side in the first arena.</summary>
    private static List<PlayerTank> Spawn(IReadOnlyList<Game.Settings.Tank> tanks)
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(4);
        Redzone.Deactivate();
        while (TankPlayer.playerCount < tanks.Count)
            App.IdlePlayers.Add();
        RunFrames(2);
        for (int i = 0; i < tanks.Count; i++)
        {
            TankPlayer.GetPlayer(i).tankSettings = tanks[i];
            TankPlayer.GetPlayer(i).SpawnTank(-56 + i * 2, -7, force: true);
        }
        RunFrames(200);
        return [.. GetPlayers().Select(static player => PlayerTank.GetTankForReference(player.tank.tankId)!)];
    }

    private static int CountItems()
    {
        var items = new List<TankSpawnedItem>();
        Scenes.FindAll(items);
        return items.Count(static item => item.isActive);
    }
}
