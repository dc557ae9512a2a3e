using System.Numerics;
using Game;
using NPCTank = Game.TankComponents.NPCTank;

namespace Tests.OfTanks;

/// <summary>NPC tanks in an area of 4 by 4 units, centred at x = 13. They detect targets within 8 units, and lose them beyond 10.</summary>
public class NPCTankTests
{
    private const string settings = """
        template GuardLook
          + Avatar.Tank                         turretTransforms=[Turret]  weapons=[Turret]
          + TankMovementWalker                  accelerationSettings=Quick
          Turret
            + Avatar.Weapon                     muzzles=[Muzzle]
            Muzzle                              position=(0, 1, -0.8)
              + Muzzle
        asset Pistol : Weapon                   projectileTemplate=Pellet  projectilesPerShot=1  shotDelay=0.5
        asset Pistols : WeaponCollection        avatarTemplate=GuardLook  weapons=[Pistol]
        asset Guard : NPCTank                   weaponCollection=Pistols  stats=Strong  stars=2  projectileVelocity=10
                                                idleMovementInterval=(0.1, 0.3)  targetDetectionRadius=8  targetDisengageDistance=10
        asset Recruit : Guard                   stars=1  desiredTargetDistance=6  desiredTargetOffsetRadius=(0, 0)
        """;
    private static readonly string _objects = $"""
        template Pellet
          + Projectile                          fireVelocity=10
          + ProjectileNodes.DestroyAfterTime    destroyTime=1

        template Guard                          layer={Layers.area}
          + NPCTank                             localCollider=Local/CircleCollider  remoteCollider=Remote/CircleCollider  triggerCollider=Sight
          + CircleCollider Sight                isTrigger=true
          Local                                 layer={Layers.localNPCTank}
            + CircleCollider
            + TankDamageReceiverCollision       damageReceiver=NPCTank  isNPC=true
          Remote                                layer={Layers.remoteNPCTank}
            + CircleCollider
            + TankDamageReceiverCollision       damageReceiver=NPCTank  isNPC=true

        asset Area : Layer                      number={Layers.area}  meets=[PlayersTank]
        asset PlayersTank : Layer               number={Layers.localTank}
        """;

    private static List<NPCTank> guards
    {
        get
        {
            var all = new List<NPCTank>();
            Scenes.FindAll(all);
            return all;
        }
    }

    private TankMatch _match = null!;

    [SetUp]
    public void Begin() => _match = new TankMatch(clients: 2, more: settings, objects: _objects);

    [TearDown]
    public void End() => _match.Dispose();

    private void PutSpawner(int guards, float respawnDelay = 0.1f, string kind = "Guard")
    {
        foreach (var peer in (Peer[])[_match.server, .. _match.clients])
            peer.Run(
                (guards, respawnDelay, kind),
                static order =>
                {
                    var field = new SceneObject("Field");
                    field.transform.position = new(13, 0, 0);
                    var area = field.AddComponent<NPCTankArea>();
                    area.idleRect = area.maxRect = new(-2, -2, 4, 4);
                    var spawner = field.AddComponent<NPCTankSpawner>();
                    spawner.tankArea = area;
                    spawner.targetTankCount = order.guards;
                    spawner.respawnDelay = order.respawnDelay;
                    spawner.tankTemplate = Resources.Load<NPCTank>("NetworkWorldObjects/Guard")!;
                    spawner.tankSettings = [Resources.Load<Game.Settings.NPCTank>(order.kind)!];
                }
            );
        _match.Advance(seconds: 2);
    }

    private void Place(int player, float x, float y)
    {
        _match.server.Run(
            (player, x, y),
            static to =>
            {
                TankMatch.GetTank(to.player).transform.position = new(to.x, to.y, 0);
            }
        );
        _match.Advance(seconds: 0.2);
    }

    [Test]
    public void AnNPCTankNeverLeavesItsArea()
    {
        PutSpawner(guards: 1);
        for (int life = 0; life < 12; life++)
        {
            Watch(seconds: 0.4);
            _match.server.Run(static () => guards[0].Damage(default, 1000, predicted: false)); // so that the next one starts another walk
            _match.Advance(seconds: 1.5);
        }
        for (float y = 9; MathF.Abs(y) > 6; y *= -0.95f)
        {
            Place(player: 1, 13, y); // interrupts its walk and lures it to the edge
            Watch(seconds: 0.4);
            Place(player: 1, -3, 0);
            Watch(seconds: 0.7);
        }
    }

    private void Watch(double seconds)
    {
        for (double end = seconds * 50; end > 0; end--)
        {
            _match.Advance(frames: 1);
            var (x, y) = _match.server.Run(static () => (guards[0].localPosition.X, guards[0].localPosition.Y));
            Assert.That((x, y), Is.EqualTo((Math.Clamp(x, 10.99f, 15.01f), Math.Clamp(y, -2.01f, 2.01f))));
        }
    }

    [Test]
    public void AnNPCTankTargetsTheFirstIntruderOrItsLastAttacker()
    {
        PutSpawner(guards: 1);
        Place(player: 1, 13, 5);
        Place(player: 2, 13, -5);
        Assert.That(GetTarget(), Is.EqualTo(1));
        _match.server.Run(static () => guards[0].Damage(new(TankMatch.GetPlayer(2)), 1, predicted: false));
        _match.Advance(seconds: 0.1);
        Assert.That(GetTarget(), Is.EqualTo(2));
        Place(player: 2, 13, -20);
        _match.Advance(seconds: 1);
        Assert.That(GetTarget(), Is.EqualTo(1));
        Place(player: 1, -3, 0);
        _match.Advance(seconds: 1.5);
        Assert.That(_match.server.Run(static () => GunMatch.GetShots().Count(static shot => shot.isActive)), Is.Zero);
    }

    [Test]
    public void AnNPCTankKeepsItsDistanceAndLeadsMovingTargets()
    {
        PutSpawner(guards: 1, kind: "Recruit");
        _match.server.Run(static () =>
        {
            guards[0].transform.position = new(14.5f, 0, 0);
        });
        Place(player: 1, 19, 0);
        _match.Advance(seconds: 2);
        Assert.That(
            _match.server.Run(static () => Vector2.Distance(guards[0].localPosition, TankMatch.GetTank(1).localPosition)),
            Is.EqualTo(6).Within(0.01)
        );
        Assert.That(_match.server.Run(GetLead), Is.EqualTo(0).Within(0.02));
        _match
            .clients[0]
            .Run(static () =>
            {
                Driver.instance.move = Vector2.UnitY;
            });
        _match.Advance(seconds: 1);
        Assert.That(_match.server.Run(GetLead), Is.GreaterThan(0.15));
    }

    /// <summary>How far it aims ahead of the first player's tank, which drives up.</summary>
    private static float GetLead() =>
        Vector2.UnitY.OffsetDirection(guards[0].weaponCollection.aimRotation).Y
        - Vector2.Normalize(TankMatch.GetTank(1).localPosition - guards[0].localPosition).Y;

    /// <summary>The number of the player at whom it aims.</summary>
    private int GetTarget() =>
        _match.server.Run(static () =>
        {
            Assert.That(GunMatch.GetShots().Any(static shot => shot.isActive));
            var aim = Vector2.Transform(Vector2.UnitY, Euler.AboutZ(guards[0].weaponCollection.aimRotation));
            return new[] { 1, 2 }.MaxBy(player =>
                Vector2.Dot(aim, Vector2.Normalize(TankMatch.GetTank(player).localPosition - guards[0].localPosition))
            );
        });

    [Test]
    public void AllClientsSeeTheSameNPCTanks()
    {
        PutSpawner(guards: 2, respawnDelay: 1);
        _match.server.Run(static () => guards[0].Damage(default, 40, predicted: false));
        _match.server.Run(static () => guards[1].Damage(default, 1000, predicted: false));
        _match.Advance(seconds: 0.5);
        foreach (var client in _match.clients)
            Assert.That(client.Run(Describe), Is.EqualTo("2* 70"), client.name);
        _match.Advance(seconds: 2.5);
        foreach (var client in _match.clients)
            Assert.That(client.Run(Describe), Is.EqualTo("2* 70, 2* 100"), client.name);
    }

    private static string Describe() =>
        string.Join(
            ", ",
            guards
                .Where(static guard => guard.isActive && guard.avatar != null)
                .OrderBy(static guard => guard.health)
                .Select(static guard => $"{guard.stars}* {guard.health}")
        );

    [Test]
    public void ARespawnedNPCTankHasItsFullSize()
    {
        PutSpawner(guards: 1);
        _match.server.Run(static () =>
        {
            guards[0].avatar!.transform.localScale = new(0.1f); // as if it were removed while still growing out of its capsule
            NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(guards[0]);
        });
        _match.Advance(seconds: 0.1);
        _match.server.Run(static () =>
        {
            var spawners = new List<NPCTankSpawner>();
            Scenes.FindAll(spawners);
            spawners[0].SpawnNPCTank();
            Assert.That(guards.Select(static guard => guard.avatar!.transform.localScale), Is.EqualTo(new[] { Vector3.One }));
        });
    }

    [Test]
    public void AnUnknownNPCTankIndexReadsAsNull() =>
        _match.server.Run(static () =>
        {
            var writer = new BitWriter(8);
            Game.Settings.NPCTank.WriteTankSettings(writer, Game.Settings.NPCTank.tanks[1]);
            writer.Write(3, 2, writeSign: false);
            Game.Settings.NPCTank.WriteTankSettings(writer, Game.Settings.NPCTank.tanks[0]);
            var reader = new BitReader(writer.buffer);
            Assert.That(
                new[] { 0, 1, 2 }.Select(_ => Game.Settings.NPCTank.ReadTankSettings(reader)?.name),
                Is.EqualTo(new[] { "Recruit", null, "Guard" })
            );
        });
}
