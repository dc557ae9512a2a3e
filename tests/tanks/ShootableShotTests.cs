using System.Numerics;
using Game;

namespace Tests.OfTanks;

/// <summary>Shots that can be shot down.</summary>
public class ShootableShotTests : EngineTest
{
    private const string shots = """
        template Balloon : Everlasting
          + Projectile                          fireVelocity=8  damageReceiverFlags=Enemy  damageReceiverRadius=0.4
          + ProjectileNodes.DestroyAfterTime    destroyTime=1.5
          + ProjectileNodes.DestroyOnDamaged

        template OwnBalloon : Balloon
          + Projectile                          damageReceiverFlags=Owner

        template TeamBalloon : Balloon
          + Projectile                          damageReceiverFlags=Team

        template Firework : OwnBalloon
          + ProjectileNodes.CreateExplosionOnDestroy  template=Bang  explosionRadius=2
                                                damageSettings=[{explosionCenterDamage=30 explosionEdgeDamage=30}]

        template Shell : Everlasting
          + Projectile                          fireVelocity=17
          + ProjectileNodes.DestroyOnContact    destroyOnHitWall=true
          + ProjectileNodes.CreateExplosionOnContact  template=Bang  explosionRadius=2  createExplosionOnHitWall=true
        """;

    /// <summary>Shoots at a balloon that it sees cross its way, and takes aim once.</summary>
    private sealed class Hunter : Component
    {
        private const float bulletSpeed = 10;
        private const float range = 8;
        private const float muzzle = 1.2f; // units ahead of the tank's centre

        protected internal override void OnUpdate()
        {
            var balloon = GunMatch.GetShots().Find(static shot => shot.isActive && shot.damageReceiverFlags != 0);
            var tank = Driver.tank!;
            Driver.instance.fires = balloon != null && Vector2.Distance(balloon.transform.position.AsVector2(), tank.localPosition) < range;
            if (balloon == null)
                return;
            Driver.instance.aim = ProjectileIntersection.CalculateAimDirection(
                new(tank.localPosition + Driver.instance.aim * muzzle, 0),
                balloon.transform.position with
                {
                    Z = 0,
                },
                new(balloon.velocity, 0),
                default,
                bulletSpeed,
                0
            );
        }
    }

    /// <summary>The first player's balloon. The second is in his team, and the third in none.</summary>
    [TestCase("Balloon", "3")]
    [TestCase("OwnBalloon", "1")]
    [TestCase("TeamBalloon", "2")]
    [TestCase("Balloon", "2 3", true, TestName = "Without a team everybody is an enemy")]
    public void OnlySomeCanShootItDown(string shot, string players, bool isAlone = false)
    {
        using var match = new GunMatch(clients: 3, moreShots: shots);
        match.FormTeams();
        if (isAlone)
            match.tanks.server.Run(static () => TankMatch.GetPlayer(1).LeaveTeam());
        match.tanks.Advance(seconds: 0.3);
        Assert.That(match.tanks.server.Run(shot, static shot => GetAttackers(shot)), Is.EqualTo(players));
    }

    private static string GetAttackers(string shot)
    {
        var hitboxes = GetHitboxes(GunMatch.Shoot(shot, new(40, 0, -0.8f), Vector2.UnitY));
        return string.Join(
            ' ',
            Enumerable.Range(1, 3).Where(number => hitboxes.Exists(hitbox => hitbox.CanBeDamagedByPlayer(new(TankMatch.GetPlayer(number)))))
        );
    }

    private static List<ProjectileDamageReceiverCollision> GetHitboxes(Projectile shot)
    {
        var hitboxes = new List<ProjectileDamageReceiverCollision>();
        shot.GetComponentsBelow(hitboxes);
        return hitboxes;
    }

    [Test]
    public void PlayersShootDownWhatTheySee()
    {
        int atOnce = CountHits(delay: 0),
            late = CountHits(delay: 0.075);
        Assert.That(atOnce, Is.GreaterThan(10), "of 20 balloons");
        Assert.That(late, Is.AtLeast(atOnce - 2));
    }

    private static int CountHits(double delay)
    {
        using var match = new GunMatch(clients: 2, delay, moreShots: shots);
        match
            .tanks.clients[1]
            .Run(static () =>
            {
                new SceneObject("Hunter").AddComponent<Hunter>();
            });
        int hits = 0;
        for (int i = 0; i < 20; i++)
        {
            match.tanks.server.Run(
                i,
                static i =>
                {
                    GunMatch.Shoot("Balloon", new(-5, 3 + i % 3 * 0.5f, -0.8f), Vector2.UnitX);
                }
            );
            match.tanks.Advance(seconds: 1.4);
            hits += match.tanks.server.Run(static () =>
                GunMatch.GetShots().Exists(static shot => shot.damageReceiverFlags != 0 && shot.isActive)
            )
                ? 0
                : 1;
            match.tanks.Advance(seconds: 0.4);
        }
        return hits;
    }

    [Test]
    public void FireworksThatExplodeTogetherExplodeOnceEach()
    {
        using var match = new GunMatch(clients: 1, moreShots: shots);
        Assert.That(
            match.tanks.server.Run(static () =>
            {
                GunMatch.Shoot("Firework", new(40, 0, -0.8f), Vector2.UnitY);
                GunMatch.Shoot("Firework", new(41, 0, -0.8f), Vector2.UnitY).Destroy();
                return GetExplosions().Count;
            }),
            Is.EqualTo(2)
        );
    }

    /// <summary>It reaches the wall while it makes up for the way of its message.</summary>
    [Test]
    public void AShellExplodesWhereItHits()
    {
        using var match = new GunMatch(clients: 1, moreShots: shots);
        Assert.That(
            match.tanks.server.Run(static () =>
            {
                GunMatch.PutWall(40, 1.25f);
                GunMatch.Shoot("Shell", new(40, 0, -0.8f), Vector2.UnitY, time: 0.075f);
                return GetExplosions().Single().transform.position.Y;
            }),
            Is.EqualTo(1.2).Within(0.01)
        );
    }

    private static List<Explosion> GetExplosions()
    {
        var explosions = new List<Explosion>();
        Scenes.FindAll(explosions);
        return explosions;
    }
}
