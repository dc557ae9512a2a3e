using Game;

namespace Tests.OfTanks;

public class HealthTests
{
    /// <summary>A tank with 5 overshield, 10 shield and 100 health.</summary>
    [TestCase(0, 5, 10, 100)]
    [TestCase(5, 0, 10, 100)]
    [TestCase(12, 0, 3, 100)]
    [TestCase(15, 0, 0, 100)]
    [TestCase(40, 0, 0, 75)]
    public void DamageDrainsOvershieldThenShieldThenHealth(int damage, int overshield, int shield, int health)
    {
        using var match = new TankMatch(clients: 2, delay: 0.05);
        match.server.Run(
            damage,
            static damage =>
            {
                TankMatch.GetTank(1).GiveOvershield(default, 5);
                TankMatch.GetTank(1).Damage(default, damage, predicted: false);
            }
        );
        match.Advance(seconds: 0.5);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => GetPools(TankMatch.GetTank(1))), Is.EqualTo($"{overshield} {shield} {health}"), peer.name);
    }

    private static string GetPools(PlayerTank tank) => $"{tank.overshield} {tank.shield} {tank.health}";

    [Test]
    public void HealingIsMultipliedAndStopsAtTheMaximum()
    {
        using var match = new TankMatch(clients: 1);
        match.server.Run(static () =>
        {
            var tank = TankMatch.GetTank(1);
            int repairs = 0;
            tank.onHealed += () => repairs++;
            tank.GiveHealth(default, 10, vampire: false);
            tank.Damage(default, 60, predicted: false);
            tank.stats.healthPickupMultiplier = 1.5f;
            tank.CollectHealthPickup(5);
            Assert.That((tank.health, repairs), Is.EqualTo((57, 1)));
            tank.GiveHealth(default, 500, vampire: false);
            Assert.That((tank.health, repairs), Is.EqualTo((100, 2)));
        });
    }

    [Test]
    public void AStaleUpdateChangesNothing()
    {
        using var match = new TankMatch(clients: 2);
        var update = match.server.Run(static () =>
        {
            var tank = TankMatch.GetTank(1);
            tank.GiveOvershield(default, 5);
            tank.Damage(default, 20, predicted: false);
            var writer = new BitWriter(100);
            tank.id.SerializeNetworkMessages(writer, TankMatch.GetPlayer(2).id.owner!, NetworkDeliveryType.ReliableSequenced, 0, 79);
            return writer.buffer;
        });
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            TankMatch.GetTank(1).GiveOvershield(default, 7);
            TankMatch.GetTank(1).GiveHealth(default, 5, vampire: false);
        });
        match.Advance(seconds: 0.5);
        var pools = match
            .clients[1]
            .Run(
                update,
                static update =>
                {
                    var connection = NetworkTransportManager.instance.clientConnection!;
                    var tank = TankMatch.GetTank(1);
                    tank.id.DeserializeNetworkMessages(new(update), connection, NetworkDeliveryType.ReliableSequenced, messageDelay: 1);
                    return GetPools(tank);
                }
            );
        Assert.That(pools, Is.EqualTo("7 0 100"));
    }

    [Test]
    public void OvershieldIsCappedAtWhatItsBitsCanHold()
    {
        using var match = new TankMatch(clients: 1);
        match.server.Run(static () => TankMatch.GetTank(1).GiveOvershield(default, 300));
        match.Advance(seconds: 0.2);
        Assert.That(match.clients[0].Run(static () => Driver.tank!.overshield), Is.EqualTo(255));
    }

    [Test]
    public void ADestroyedTankExplodesAtOnceOnAllClients()
    {
        using var match = new TankMatch(clients: 2);
        foreach (var client in match.clients)
            client.Run(static () => TankMatch.GetTank(1).onDestroyed += static _ => _bursts++);
        match.server.Run(static () => TankMatch.GetTank(1).Damage(new(TankMatch.GetPlayer(2)), 5000, predicted: true));
        match.Advance(frames: 4); // before the playback delay of 0.2 seconds is over
        Assert.That(match.clients.Select(static client => client.Run(static () => _bursts)), Is.All.EqualTo(1));
        Assert.That(match.clients[0].Run(static () => TankMatch.localPlayer.tank.isNullReference));
    }

    private static int _bursts;

    [Test]
    public void ASpawningTankIsInvincible()
    {
        using var match = new TankMatch(clients: 1);
        match.Destroy(1, killer: 0);
        match.Advance(seconds: 0.1);
        match.server.Run(static () => TankMatch.GetPlayer(1).SpawnTank(0, 0, force: true));
        match.Advance(seconds: 0.5);
        match.server.Run(static () => TankMatch.GetTank(1).Damage(default, 50, predicted: false));
        Assert.That(match.server.Run(static () => TankMatch.GetTank(1).health), Is.EqualTo(100));
        match.Advance(seconds: 2);
        match.server.Run(static () => TankMatch.GetTank(1).Damage(default, 50, predicted: false));
        Assert.That(match.server.Run(static () => TankMatch.GetTank(1).health), Is.EqualTo(60));
    }
}
