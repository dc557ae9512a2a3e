using System.Numerics;
using Game;

namespace Tests.OfTanks;

/// <summary>Projectile collisions, explosions and lag compensation.</summary>
public class ShotTests : EngineTest
{
    /// <summary>Leads the tank that it sees, and fires without a pause.</summary>
    private sealed class Gunner : Component
    {
        private const float shotSpeed = 10;
        private const int watchedFrames = 5; // measures the speed over several frames, as a player does

        private readonly Queue<(Vector2 place, double time)> _seen = [];

        protected internal override void OnUpdate()
        {
            if (Driver.tank is not { } tank)
                return;
            var target = TankMatch.GetTank(2).localPosition;
            var velocity = _seen.TryPeek(out var earlier) ? (target - earlier.place) / (float)(Time.time - earlier.time) : default;
            _seen.Enqueue((target, Time.time));
            if (_seen.Count > watchedFrames)
                _seen.Dequeue();
            Driver.instance.aim = ProjectileIntersection.CalculateAimDirection(
                new(tank.localPosition, 0),
                new(target, 0),
                new(velocity, 0),
                default,
                shotSpeed,
                0
            );
            Driver.instance.fires = true;
        }
    }

    /// <summary>Walks up and down five units from the first player, and turns at random times.</summary>
    private sealed class Dodger : Component
    {
        private const float lane = 2;

        private readonly RandomGenerator _random = new(3);
        private float _turnsAt = 3;

        protected internal override void OnUpdate()
        {
            var place = Driver.tank!.localPosition;
            if (place.Y / _turnsAt > 1)
                _turnsAt = -Math.Sign(_turnsAt) * _random.Range(1, 3.5f);
            Driver.instance.move = new((lane - place.X) / 5, Math.Sign(_turnsAt));
        }
    }

    private const float roomPlace = 18; // between the blocks and the end of the clients' sight
    private const string wideShots = """
        template Wide : Bullet
          + Projectile                          collisionRadius=0.5
        template Growing : Bullet
          + ProjectileNodes.Scale               scaleCurve=[(0, 1) (0.2, 5)]
        template Rubber
          + Projectile                          collisionType=Circle  collisionRadius=0.3  fireVelocity=20
          + ProjectileNodes.Bounce              collisionFlags=None  bounceOffWalls=true
        template RubberPoint : Rubber
          + Projectile                          collisionType=Point
        template Splinter : Bullet
          + Projectile                          matchesTank=false
        template Splintering : Bullet
          + ProjectileNodes.CreateTankSpawnedItemsOnContact  template=Splinter  createProjectilesOnHitWall=true  createdProjectiles=5  coneAngle=360
        """;

    private static int _hits;

    private sealed class Trap : TankSpawnedItem<Trap, ITankSpawnedItemEventListener>
    {
        public override bool CanBeCreatedAtLocation(Vector2 location) => true;

        protected override bool UseRotation() => false;

        protected override bool UseZPosition() => false;

        /// <summary>Whether an event due at this age happens in the first and in the second update.</summary>
        public string Live(float from, float due)
        {
            time = from;
            bool first = Reaches(due, 0.5f);
            AdvanceTo(0.5f);
            return $"{first} {Reaches(due, 1)}";
        }
    }

    [TestCase(0, 0.4f, "True False")]
    [TestCase(0, 0.5f, "True False")]
    [TestCase(0, 0.7f, "False True")]
    [TestCase(0.2f, 0.1f, "True False", TestName = "What begins late leaves nothing out")]
    [TestCase(0, 0, "False False")]
    public void TimedEffectsHappenExactlyOnce(float from, float due, string happens) =>
        Assert.That(new SceneObject("Trap").AddComponent<Trap>().Live(from, due), Is.EqualTo(happens));

    /// <summary>The shot flies 0.8 above the floor. Negative heights are up.</summary>
    [TestCase(Layers.wall, -1.6f, true)]
    [TestCase(Layers.wall, -0.8f, false, TestName = "A wall of the floor plan as high as the shot")]
    [TestCase(Layers.wall, -0.5f, false)]
    [TestCase(Layers.block, 0, true)]
    [TestCase(Layers.gate, 0, true)]
    [TestCase(Layers.lowBlock, -1.6f, false, TestName = "A low block")]
    [TestCase(Layers.pit, 0, false, TestName = "A pit")]
    public void WallsStopShotsOnlyWhenHighEnough(int layer, float height, bool stops)
    {
        using var match = new GunMatch(clients: 1);
        match.tanks.server.Run(
            (layer, height),
            static wall =>
            {
                GunMatch.PutWall(40, 3, wall.height, wall.layer);
                GunMatch.Shoot("Bullet", new(40, 0, -0.8f), Vector2.UnitY);
            }
        );
        match.tanks.Advance(seconds: 0.5);
        Assert.That(
            match.tanks.server.Run(static () => GunMatch.GetShots().Count(static shot => shot.isActive)),
            Is.EqualTo(stops ? 0 : 1)
        );
    }

    /// <summary>The shot is 1 wide, and the wall from 2.95 to 3.05.</summary>
    [TestCase(2.9f, -1, true)]
    [TestCase(2.9f, 1, false)]
    [TestCase(3.02f, 1, false, TestName = "A gate closes around a shot")]
    [TestCase(3.02f, 1, true, "Rubber", TestName = "Rubber bounces out of a gate that closes around it")]
    public void AShotCanLeaveAWallThatItTouchesButNotCrossIt(float start, int direction, bool goesOn, string template = "Wide")
    {
        using var match = new GunMatch(clients: 1, moreShots: wideShots);
        match.tanks.server.Run(
            (template, start, direction),
            static shot =>
            {
                GunMatch.PutWall(40, 3, height: 0, Layers.gate);
                GunMatch.Shoot(shot.template, new(40, shot.start, -0.8f), new(0, shot.direction));
            }
        );
        match.tanks.Advance(seconds: 0.1);
        Assert.That(
            match.tanks.server.Run(static () => GunMatch.GetShots().Count(static shot => shot.isActive)),
            Is.EqualTo(goesOn ? 1 : 0)
        );
    }

    /// <summary>They start at all distances from its walls and corners, in all directions. Clients calculate the flights on their own.</summary>
    [TestCase("Wide")]
    [TestCase("Growing")]
    [TestCase("Rubber")]
    [TestCase("RubberPoint")]
    [TestCase("Splintering")]
    public void NoShotLeavesAClosedRoom(string template)
    {
        using var match = new GunMatch(clients: 1, moreShots: wideShots);
        Peer[] peers = [match.tanks.server, match.tanks.clients[0]];
        foreach (var peer in peers)
            peer.Run(static () =>
            {
                var room = new SceneObject("Room") { layer = Layers.wall };
                room.transform.position = new(roomPlace, 0, -1.6f);
                room.AddComponent<EdgeCollider>().path = [new(-2, -2), new(-2, 2), new(2, 2), new(2, -2), new(-2, -2)];
            });
        match.tanks.server.Run(
            template,
            static template =>
            {
                for (int i = 0; i < 400; i++)
                {
                    var place = new Vector2(i % 20 - 9.5f, i / 20 - 9.5f) / 9.5f * 1.97f;
                    GunMatch.Shoot(template, new(roomPlace + place.X, place.Y, -0.8f), Vector2.UnitY.OffsetDirection(i * 67));
                }
            }
        );
        var farthest = new float[peers.Length];
        for (int i = 0; i < 30; i++)
        {
            match.tanks.Advance(frames: 1);
            for (int k = 0; k < peers.Length; k++)
                farthest[k] = Math.Max(farthest[k], peers[k].Run(static () => GetFarthestShot()));
        }
        Assert.That(farthest, Is.All.InRange(1, 2));
    }

    private static float GetFarthestShot() =>
        GunMatch
            .GetShots()
            .Select(static shot => Math.Max(Math.Abs(shot.transform.position.X - roomPlace), Math.Abs(shot.transform.position.Y)))
            .DefaultIfEmpty()
            .Max();

    [TestCase(0, 0)]
    [TestCase(0.04f, 0.4f)]
    [TestCase(5, 2.5f, TestName = "Nobody's shots jump seconds ahead")]
    public void ShotsAreFastForwardedByTheirMessageDelay(float time, float distance)
    {
        using var match = new GunMatch(clients: 1);
        Assert.That(
            match.tanks.server.Run(
                time,
                static time => GunMatch.Shoot("Bullet", new(40, 0, -0.8f), Vector2.UnitY, time).transform.position.Y
            ),
            Is.EqualTo(distance).Within(0.001)
        );
    }

    /// <summary>The server's message that the shot has ended comes late.</summary>
    [Test]
    public void ShotsStopAtWallsOnClientsToo()
    {
        using var match = new GunMatch(clients: 2, delay: 0.1);
        foreach (var peer in (Peer[])[match.tanks.server, .. match.tanks.clients])
            peer.Run(static () => GunMatch.PutWall(0, 5));
        match.tanks.server.Run(static () =>
        {
            GunMatch.Shoot("Bullet", new(0, 1.5f, -0.8f), Vector2.UnitY);
        });
        float farthest = 0;
        for (int i = 0; i < 40; i++)
        {
            match.tanks.Advance(frames: 1);
            farthest = Math.Max(
                farthest,
                match
                    .tanks.clients[1]
                    .Run(static () => GunMatch.GetShots().Select(static shot => shot.transform.position.Y).DefaultIfEmpty().Max())
            );
        }
        Assert.That(farthest, Is.InRange(4, 5));
        Assert.That(match.tanks.clients[1].Run(static () => GunMatch.GetShots().Count(static shot => shot.isActive)), Is.Zero);
    }

    /// <summary>The server's shots hit in the frame in which they are fired.</summary>
    [TestCase(0)]
    [TestCase(0.06)]
    public void ClientsSeeHitsAtCloseRange(double delay)
    {
        using var match = new GunMatch(
            clients: 2,
            delay,
            more: "asset CloseGun : Endless  projectileTemplate=Sparking",
            moreShots: """
            template Sparking : Bullet
              + Projectile                      fireVelocity=20
              + ProjectileNodes.CreateEffectOnContact  effectTemplate=Spark
            """,
            effects: "template Spark\n  + ParticleSystemEffect\n  + ParticleSystem  duration=100"
        );
        match.tanks.server.Run(static () =>
        {
            var target = TankMatch.GetTank(2);
            target.transform.position = TankMatch.GetTank(1).transform.position + new Vector3(2, 0, 0);
            _hits = 0;
            PlayerTank.onTankDamagedServer += CountHit;
        });
        foreach (var peer in (Peer[])[match.tanks.server, .. match.tanks.clients])
            peer.Run(static () =>
            {
                GunMatch.Arm(TankMatch.GetTank(1), "CloseGun");
            });
        match
            .tanks.clients[0]
            .Run(static () =>
            {
                _hits = 0;
                TankMatch.GetTank(2).onDamaged += static () => _hits++;
                Driver.instance.aim = Vector2.UnitX;
                Driver.instance.fires = true;
            });
        match.tanks.Advance(seconds: 1.2);
        match
            .tanks.clients[0]
            .Run(static () =>
            {
                Driver.instance.fires = false;
            });
        match.tanks.Advance(seconds: 1);
        int hits = match.tanks.server.Run(static () =>
        {
            PlayerTank.onTankDamagedServer -= CountHit;
            return _hits;
        });
        Assert.That(hits, Is.GreaterThan(1));
        Assert.That(match.tanks.clients.Select(static client => client.Run(static () => CountSparks())), Is.All.EqualTo(hits));
        Assert.That(match.tanks.clients[0].Run(static () => _hits), Is.AtLeast(hits), "the shooter sees the target flash");
        Assert.That(match.tanks.server.Run(static () => GunMatch.GetShots().Count(static shot => shot.id.index >= 0)), Is.Zero);
    }

    private static int CountSparks()
    {
        var sparks = new List<ParticleSystemEffect>();
        Scenes.FindAll(sparks);
        return sparks.Count;
    }

    /// <summary>The tanks are in a row, 3 units apart.</summary>
    [Test]
    public void ShotsPassTeammatesAndHitEnemiesBehindThem()
    {
        using var match = new GunMatch(clients: 3, delay: 0.05);
        match.FormTeams();
        match.tanks.server.Run(static () => TankMatch.GetTank(1).stats.damageMultiplier = 1.5f);
        match.tanks.Advance(seconds: 0.3);
        foreach (var client in match.tanks.clients)
            client.Run(static () =>
            {
                _hits = 0;
                Projectile.onLocalPlayerProjectileHitTeammate -= CountPassedTeammate;
                Projectile.onLocalPlayerProjectileHitTeammate += CountPassedTeammate;
            });
        match
            .tanks.clients[0]
            .Run(static () =>
            {
                Driver.instance.aim = Vector2.UnitX;
                Driver.instance.fires = true;
            });
        match.tanks.Advance(frames: 10);
        match
            .tanks.clients[0]
            .Run(static () =>
            {
                Driver.instance.fires = false;
            });
        match.tanks.Advance(seconds: 1);
        Assert.That(
            match.tanks.server.Run(static () =>
                string.Join(
                    ' ',
                    Enumerable.Range(1, 3).Select(static number => TankMatch.GetTank(number).shield + TankMatch.GetTank(number).health)
                )
            ),
            Is.EqualTo("110 110 95"),
            "10 damage, multiplied by 1.5"
        );
        Assert.That(
            match.tanks.clients.Select(static client => client.Run(static () => _hits)),
            Is.EqualTo(new[] { 1, 0, 0 }),
            "only the shooter is told, and once"
        );
    }

    private static void CountPassedTeammate(TankPlayer.TankPlayerReference shooter, Game.TankComponents.Tank teammate) => _hits++;

    /// <summary>The size of the state that a client gets when a shot comes into view. Only relevant fields are sent.</summary>
    [TestCase("Everlasting", 0.3f, 70)]
    [TestCase("Bullet", 0, 70)]
    [TestCase("Bullet", 0.3f, 75, TestName = "An age of up to 1 second, in thirtieths")]
    [TestCase("Charged", 0, 77, TestName = "A charge of up to half a second, and up to 5 shots")]
    [TestCase("Hardening", 0, 74, TestName = "A charge that only changes the damage")]
    public void AShotsStateTakesFewBits(string template, float time, int bits)
    {
        using var match = new GunMatch(
            clients: 1,
            moreShots: "template Hardening : Everlasting\n  + ProjectileNodes.Damage damageAmount=HoldTime([(0, 10) (0.5, 20)])"
        );
        Assert.That(
            match.tanks.server.Run(
                (template, time),
                static test =>
                {
                    var writer = new BitWriter(64);
                    GunMatch
                        .Shoot(test.template, new(3, 0, -0.8f), Vector2.UnitY, Math.Min(test.time, 0.25f))
                        .SerializeNetworkState(writer, NetworkTransportManager.instance.serverConnections[0]);
                    return writer.bitIndex;
                }
            ),
            Is.EqualTo(bits)
        );
    }

    /// <summary>The radius is 4 and the tank 1.7 units wide. The innermost twentieth has the full damage.</summary>
    [TestCase(0, 50)]
    [TestCase(1.05f, 50)]
    [TestCase(3.05f, 30)]
    [TestCase(4.8f, 12)]
    [TestCase(4.9f, 0)]
    public void ExplosionDamageFallsWithDistance(float distance, int damage)
    {
        using var match = new GunMatch(clients: 2);
        Assert.That(
            match.tanks.server.Run(
                distance,
                static distance =>
                {
                    var tank = TankMatch.GetTank(2);
                    var place = new Vector3(tank.localPosition - new Vector2(0, distance), 0);
                    NetworkWorldDynamicBehaviour
                        .CreateNetworkObjectServer(Resources.Load<Explosion>("NetworkWorldObjects/Bang"), connection: null, place)!
                        .Explode(
                            new(TankMatch.GetPlayer(1)),
                            radius: 4,
                            [new() { centerDamage = 50, edgeDamage = 10 }],
                            [],
                            predicted: false
                        );
                    Assert.That(TankMatch.GetTank(1).health, Is.EqualTo(100), "the own tank is spared");
                    return 110 - tank.health - tank.shield;
                }
            ),
            Is.EqualTo(damage)
        );
    }

    /// <summary>The server's word of the end comes later than the shot itself.</summary>
    [TestCase("Bullet", TestName = "A shot does not hang at the wall that it hits")]
    [TestCase("Fused", TestName = "A shot explodes when it goes")]
    [TestCase("Rolling", TestName = "A mine lies there when its shot goes")]
    public void OtherClientsSeeHowAShotEnds(string shot)
    {
        using var match = new GunMatch(
            clients: 1,
            delay: 0.075,
            moreShots: """
            template Fused : Bullet
              + ProjectileNodes.CreateExplosionOnDestroy        template=Bang  explosionRadius=2
            template Rolling : Bullet
              + ProjectileNodes.DestroyAfterTime                destroyTime=0.4
              + ProjectileNodes.CreateTankSpawnedItemsAfterTime template=Dud  createdProjectiles=1  creationTime=0.4
            template Dud
              + Mine                                            matchesTank=false
            """
        );
        foreach (var peer in (Peer[])[match.tanks.server, match.tanks.clients[0]])
            peer.Run(static () => GunMatch.PutWall(0, 6));
        match.tanks.server.Run(
            shot,
            static shot =>
            {
                GunMatch.Shoot(shot, new(0, 0, -0.8f), Vector2.UnitY);
            }
        );
        List<float> places = [];
        int lastShot = 0,
            firstRest = 0;
        for (int frame = 1; frame < 60; frame++)
        {
            match.tanks.Advance(frames: 1);
            var (place, hasRest) = match.tanks.clients[0].Run(static () => (GetShotPlace(), LeftSomething()));
            if (place is { } seen)
            {
                places.Add(seen);
                lastShot = frame;
            }
            if (hasRest && firstRest == 0)
                firstRest = frame;
        }
        Assert.That(places, Is.Not.Empty);
        if (shot == "Bullet")
            Assert.That(places, Is.Unique);
        else
            Assert.That(firstRest - lastShot, Is.EqualTo(1));
    }

    /// <summary>The shot hits within the playback delay. Another one flies on, and shows when the tank is seen to fire.</summary>
    [TestCase(0.3f, 0)]
    [TestCase(0.7f, 0)]
    [TestCase(0.7f, 0.075)]
    public void NoExplosionIsSeenBeforeTheTankFires(float distance, double delay)
    {
        using var match = new GunMatch(
            clients: 1,
            delay,
            moreShots: """
            template Fused : Bullet
              + ProjectileNodes.CreateExplosionOnDestroy        template=Bang  explosionRadius=2
            """
        );
        foreach (var peer in (Peer[])[match.tanks.server, match.tanks.clients[0]])
            peer.Run(distance, static distance => GunMatch.PutWall(0, distance));
        match.tanks.server.Run(static () =>
        {
            GunMatch.Shoot("Fused", new(0, 0, -0.8f), Vector2.UnitY);
            GunMatch.Shoot("Everlasting", new(0, 0, -0.8f), -Vector2.UnitY);
        });
        var seen = "";
        for (int frame = 0; frame < 20; frame++)
        {
            match.tanks.Advance(frames: 1);
            seen += match.tanks.clients[0].Run(static () => (GetShotPlace() == null ? "-" : "s") + (LeftSomething() ? "e" : ""));
        }
        Assert.That(seen, Does.Match("^-+s?(se)+$"));
    }

    /// <summary>A shot that hits within the playback delay is seen later than its splinters are made, so they appear in full flight.</summary>
    [TestCase(0), TestCase(0.075)]
    public void WatchersSeeSplintersWhereTheyAre(double delay)
    {
        using var match = new GunMatch(
            clients: 1,
            delay,
            moreShots: """
            template Splinter : Bullet
              + Projectile                                          matchesTank=false  fireVelocity=20
            template Splintering : Bullet
              + ProjectileNodes.CreateTankSpawnedItemsOnContact     template=Splinter  createProjectilesOnHitWall=true  createdProjectiles=1
            """
        );
        Peer[] peers = [match.tanks.server, match.tanks.clients[0]];
        foreach (var peer in peers)
            peer.Run(static () => GunMatch.PutWall(0, 2));
        match.tanks.server.Run(static () =>
        {
            GunMatch.Shoot("Splintering", new(0, 0, -0.8f), Vector2.UnitY);
        });
        List<float?> errors = [];
        for (int frame = 0; frame < 25; frame++)
        {
            match.tanks.Advance(frames: 1);
            var places = Array.ConvertAll(peers, static peer => peer.Run(static () => GetShotPlace("Splinter")));
            if (places[1] != null)
                errors.Add(places[1] - places[0]);
        }
        Assert.That(errors, Is.Not.Empty.And.All.EqualTo(0).Within(0.5));
    }

    private static float? GetShotPlace(string name) =>
        GunMatch.GetShots().Find(shot => shot.isActive && shot.sceneObject.name == name)?.transform.position.Y;

    private static float? GetShotPlace() => GunMatch.GetShots().Find(static shot => shot.isActive)?.transform.position.Y;

    private static bool LeftSomething()
    {
        var bursts = new List<Explosion>();
        Scenes.FindAll(bursts);
        var mines = new List<Mine>();
        Scenes.FindAll(mines);
        return bursts.Exists(static burst => burst.isActive) || mines.Exists(static mine => mine.isActive);
    }

    /// <summary>The hitbox of the second player's tank, for shots of the first player, of the second, and of nobody.</summary>
    [Test]
    public void EachShotCanHitOnlyOneHitboxOfATank()
    {
        using var match = new GunMatch(clients: 2);
        Peer[] peers = [match.tanks.server, .. match.tanks.clients];
        Assert.That(
            peers.Select(static peer => peer.Run(static () => GetCollidersToHit())),
            Is.EqualTo(new[] { "remote local local", "local local local", "remote local remote" })
        );
    }

    private static string GetCollidersToHit()
    {
        var tank = TankMatch.GetTank(2);
        TankPlayer.TankPlayerReference[] attackers = [new(TankMatch.GetPlayer(1)), new(TankMatch.GetPlayer(2)), default];
        return string.Join(
            ' ',
            attackers.Select(attacker =>
                (CanHit(attacker, tank.localCollider) ? "local" : "") + (CanHit(attacker, tank.remoteCollider) ? "remote" : "")
            )
        );

        static bool CanHit(TankPlayer.TankPlayerReference attacker, Collider collider) =>
            collider.GetComponent<DamageReceiverCollision>()!.CanBeDamagedByPlayer(attacker);
    }

    [Test]
    public void LagCompensationLetsPlayersHitWhatTheySee()
    {
        int atOnce = CountHits(delay: 0),
            late = CountHits(delay: 0.065); // a round trip of 150 ms with the jitter
        Assert.That(atOnce, Is.GreaterThan(500), "of 1200 shots");
        Assert.That(late, Is.AtLeast(0.9 * atOnce));
    }

    private static int CountHits(double delay)
    {
        using var match = new GunMatch(clients: 2, delay, jitter: delay > 0 ? 0.02 : 0, loss: delay > 0 ? 0.02f : 0);
        match.tanks.server.Run(static () =>
        {
            _hits = 0;
            PlayerTank.onTankDamagedServer += CountHit;
        });
        match
            .tanks.clients[0]
            .Run(static () =>
            {
                new SceneObject("Gunner").AddComponent<Gunner>();
            });
        match
            .tanks.clients[1]
            .Run(static () =>
            {
                new SceneObject("Dodger").AddComponent<Dodger>();
            });
        match.tanks.Advance(seconds: 600);
        return match.tanks.server.Run(static () =>
        {
            PlayerTank.onTankDamagedServer -= CountHit;
            return _hits;
        });
    }

    private static void CountHit(PlayerTank tank, TankPlayer.TankPlayerReference shooter)
    {
        _hits++;
        tank.ResetHealthAndShields();
    }
}
