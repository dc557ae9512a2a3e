using System.Numerics;
using Game;
using Game.TankComponents;

namespace Tests.OfTanks;

/// <summary>Firing, reloading and spread of weapons.</summary>
public class WeaponTests
{
    /// <summary>Each character is a tenth of a second: the trigger held (#) or not, and the number of projectiles fired.</summary>
    [TestCase("Endless", "############", ".1....1....1")]
    [TestCase("Endless", "#...........", ".1..........", TestName = "A tap fires once")]
    [TestCase("Loose", "#.##########", ".1....1....1", TestName = "Without a magazine there is nothing to load")]
    [TestCase("Magazine", "##################################", ".1....1....1....................1.")]
    [TestCase(
        "Magazine",
        "#.........##....",
        ".1.........1....",
        TestName = "What is left in the magazine may be fired while it is loaded"
    )]
    [TestCase("Stubborn", "#.........##############", ".1....................1.")]
    [TestCase("Waiting", "###############.....................##", ".1....1....1.........................1")]
    [TestCase("Instant", "######################", ".1....1....1....1....1")]
    [TestCase("Partial", "############################", ".1....1....1....1...1...1...")]
    [TestCase("Salvo", "############..............", "............3.............")]
    [TestCase("Salvo", "###.......................", "...1......................")]
    [TestCase("Impatient", "########################", ".......2...............2")]
    [TestCase("Fan", "####", ".2..")]
    [TestCase("Blank", "####", "....")]
    public void WeaponsFireAndReloadAsTheirSettingsSay(string gun, string trigger, string shots)
    {
        using var match = new GunMatch(clients: 1);
        Assert.That(match.tanks.server.Run((gun, trigger), static test => Fire(test.gun, test.trigger)), Is.EqualTo(shots));
    }

    private static string Fire(string gun, string trigger, int frameMS = 100)
    {
        var weapon = GunMatch.Arm(TankMatch.GetTank(1), gun);
        var shots = "";
        foreach (char held in trigger)
        {
            int before = GunMatch.GetShots().Count;
            weapon.UpdateInput(held == '#', frameMS, replay: false);
            int fired = GunMatch.GetShots().Count - before;
            shots += fired == 0 ? "." : fired.ToString();
        }
        return shots;
    }

    /// <summary>Or whoever has a faster screen would win.</summary>
    [Test]
    public void TheRateOfFireDoesNotDependOnTheFrameRate(
        [Values("shotDelay=0.11", "shotsPerMagazine=1 reloadTime=0.11", "shotsPerMagazine=1 usePartialReload=true partialReloadDelay=0.11")]
            string settings,
        [Values(7, 17, 33, 50)] int frameMS
    )
    {
        using var match = new GunMatch(clients: 1, more: "asset Rapid : Endless  " + settings);
        string shots = match.tanks.server.Run(frameMS, static frameMS => Fire("Rapid", new('#', 10000 / frameMS), frameMS));
        Assert.That(shots.Count(static fired => fired == '1'), Is.EqualTo(90).Within(1));
    }

    [TestCase("Salvo", "-45 0 45")]
    [TestCase("Wheel", "-60 60 180")]
    [TestCase("Fan", "-30 30")]
    public void ShotsSpreadEvenly(string gun, string angles)
    {
        using var match = new GunMatch(clients: 1);
        Assert.That(
            match.tanks.server.Run(
                gun,
                static gun =>
                {
                    Fire(gun, "############.");
                    return string.Join(
                        ' ',
                        GunMatch.GetShots().Select(static shot => GunMatch.GetAngle(shot.direction)).Distinct().Order()
                    );
                }
            ),
            Is.EqualTo(angles)
        );
    }

    /// <summary>The muzzle is 1 unit ahead of the tank's centre, and 0.8 above the floor.</summary>
    [TestCase(0.6f, -1.6f, Layers.wall, "....", TestName = "A barrel that pokes through a wall fires nothing")]
    [TestCase(0.6f, -0.7f, Layers.wall, ".1..", TestName = "Over a low wall it fires")]
    [TestCase(1.2f, 0, Layers.block, "....", TestName = "Nothing appears in a block")]
    [TestCase(1.5f, -1.6f, Layers.wall, ".1..", TestName = "A wall ahead is for the shot to meet")]
    public void AMuzzleInsideAWallDoesNotFire(float y, float height, int layer, string shots)
    {
        using var match = new GunMatch(clients: 1);
        match.tanks.server.Run(
            (y, height, layer, shots),
            static test =>
            {
                var place = TankMatch.GetTank(1).localPosition;
                GunMatch.PutWall(place.X, place.Y + test.y, test.height, test.layer);
                Assert.That(Fire("Endless", "####"), Is.EqualTo(test.shots));
                Assert.That(
                    TankMatch.GetTank(1).weaponCollection[0]!.muzzleIndex,
                    Is.EqualTo(test.shots == "...." ? 0 : 1),
                    "what was not fired leaves the barrel's turn"
                );
            }
        );
    }

    /// <summary>Tanks drive through each other, and the muzzle is 1.2 units ahead of the tank's centre.</summary>
    [TestCase(0.2f, true)]
    [TestCase(0, true)]
    [TestCase(-0.4f, false, TestName = "A shot spares an enemy behind its tank")]
    public void AnEnemyBeforeTheMuzzleIsHit(float ahead, bool isHit)
    {
        using var match = new GunMatch(clients: 2);
        match.tanks.server.Run(
            ahead,
            static ahead =>
            {
                TankMatch.GetTank(2).transform.position = TankMatch.GetTank(1).transform.position + new Vector3(0, ahead, 0);
            }
        );
        match.tanks.Advance(seconds: 0.5);
        match.tanks.server.Run(static () => Fire("Endless", "##"));
        match.tanks.Advance(seconds: 0.1);
        Assert.That(match.tanks.server.Run(static () => TankMatch.GetTank(2).shield), Is.EqualTo(isHit ? 0 : 10));
    }

    /// <summary>The owner predicts the weapon's state from the same inputs.</summary>
    [TestCase("Endless")]
    [TestCase("Partial")]
    [TestCase("Salvo")]
    public void OwnerAndServerAgreeOnTheWeaponState(string gun)
    {
        using var match = new GunMatch(clients: 2, delay: 0.075, jitter: 0.02, loss: 0.02f);
        foreach (var peer in (Peer[])[match.tanks.server, .. match.tanks.clients])
            peer.Run(
                gun,
                static gun =>
                {
                    GunMatch.Arm(TankMatch.GetTank(1), gun);
                }
            );
        for (int i = 0; i < 12; i++)
        {
            match
                .tanks.clients[0]
                .Run(
                    i,
                    static i =>
                    {
                        Driver.instance.fires = i % 3 != 2;
                        Driver.instance.roams = 5;
                    }
                );
            match.tanks.Advance(seconds: 0.37 + i % 4 * 0.3);
        }
        match
            .tanks.clients[0]
            .Run(static () =>
            {
                Driver.instance.fires = false;
            });
        match.tanks.Advance(seconds: 0.5);
        static string GetState()
        {
            var weapons = TankMatch.GetTank(1).weaponCollection;
            var state = weapons[0]!.localState;
            return $"{state.state} {state.shotNumber} {state.muzzleIndex} {weapons.random.state}";
        }
        Assert.That(match.tanks.clients[0].Run(static () => GetState()), Is.EqualTo(match.tanks.server.Run(static () => GetState())));
    }

    /// <summary>After a hitch all pending inputs arrive at once, with a message for each weapon.</summary>
    [Test]
    public void AHitchDoesNotDisconnectThePlayer()
    {
        using var match = new GunMatch(clients: 1);
        foreach (var peer in (Peer[])[match.tanks.server, match.tanks.clients[0]])
            peer.Run(static () =>
            {
                var tank = TankMatch.GetTank(1);
                var gun = tank.weaponCollection.settings!.weapons[0];
                while (tank.avatar!.weapons.Count < 3)
                    tank.avatar.weapons.Add(tank.avatar.weapons[0]);
                tank.weaponCollection.Configure(new() { weapons = [gun, gun, gun] }, tank.avatar, tank.player);
            });
        match.tanks.server.Run(static () =>
        {
            var weapons = TankMatch.GetTank(1).weaponCollection;
            for (int step = 0; step < 32; step++)
                weapons.UpdateInput(Vector2.UnitY, firingInput: step < 31, deltaTimeMS: 50, replay: false);
        });
        match.tanks.Advance(frames: 3);
        Assert.That(
            match.tanks.clients[0].Run(static () => Driver.tank!.weaponCollection[2]!.localState.state),
            Is.EqualTo(WeaponState.Ready)
        );
    }
}
