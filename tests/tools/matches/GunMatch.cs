using System.Numerics;
using Game;
using Game.Settings;

namespace Tests.OfTanks;

/// <summary>A match whose tanks have legs and two muzzles, and can be given any of these weapons.</summary>
internal sealed class GunMatch(
    int clients,
    double delay = 0,
    double jitter = 0,
    float loss = 0,
    string more = "",
    string moreShots = "",
    string effects = ""
) : IDisposable
{
    private const string shots = """
        template Bullet
          + Projectile                          collisionType=Circle  collisionRadius=0.1  fireVelocity=10
          + ProjectileNodes.Damage              damageAmount=10
          + ProjectileNodes.DestroyOnContact    destroyOnHitWall=true
          + ProjectileNodes.DestroyAfterTime    destroyTime=1

        // Nothing about it changes with time.
        template Everlasting
          + Projectile                          fireVelocity=10

        template Charged
          + Projectile                          fireVelocity=HoldTime([(0, 10) (0.5, 20)])  fireAcceleration=[(0, 0) (5, 1)]

        template Bang
          + Explosion
        """;
    private const string guns = """
        template TwinLook
          + Avatar.Tank                         turretTransforms=[Turret]  weapons=[Turret]
          + TankMovementWalker                  accelerationSettings=Quick
          Turret
            + Avatar.Weapon                     muzzles=[Left, Right]
            Left                                position=(-0.3, 1, -0.8)
              + Muzzle                          projectileOffset=0.2
            Right                               position=(0.3, 1, -0.8)
              + Muzzle                          projectileOffset=0.2

        asset Endless : Weapon                   projectileTemplate=Bullet  projectilesPerShot=1  shotDelay=0.5
        asset Loose : Endless                    shotsPerMagazine=0  reloadTime=2
        asset Magazine : Endless                 shotsPerMagazine=3  reloadTime=2
        asset Waiting : Magazine                onlyReloadOnRelease=true
        asset Instant : Magazine                reloadTime=0
        asset Partial : Magazine                usePartialReload=true  partialReloadDelay=0.4
        asset Stubborn : Magazine                allowInterruptReload=false
        asset Salvo : Stubborn                  fireType=Release  reloadTime=1  releaseSpread=90
        asset Wheel : Salvo                     releaseSpread=360
        asset Impatient : Salvo                 autoReleaseTime=0.7
        asset Fan : Endless                      projectilesPerShot=2.9  projectileSpreadPerShot=60
        asset Blank : Endless                    projectilesPerShot=0.9

        asset TwinGuns : WeaponCollection     avatarTemplate=TwinLook  weapons=[Endless]
        asset GunLevels : LevelProgression      template=Costs  levels=[{stats=Strong collections=[TwinGuns]}]
        asset Tank_Twin : Settings.Tank         levelProgression=GunLevels
        """;

    public readonly TankMatch tanks = new(
        clients,
        delay,
        jitter,
        loss,
        guns + '\n' + more,
        shots + "\n\n" + moreShots,
        "Tank_Twin",
        effects
    );

    public void Dispose() => tanks.Dispose();

    /// <summary>The second player joins the first one's team, and the third has none.</summary>
    public void FormTeams() =>
        tanks.server.Run(static () =>
        {
            TankMatch.GetPlayer(3).LeaveTeam();
            TankMatch.GetPlayer(2).JoinTeam(TankMatch.GetPlayer(1).team);
        });

    /// <summary>Replaces the tank's weapons by one, and returns it.</summary>
    public static Game.TankComponents.Weapon Arm(PlayerTank tank, string gun)
    {
        var settings = new Game.Settings.WeaponCollection { weapons = [Resources.Load<Weapon>(gun)!] };
        tank.weaponCollection.Configure(settings, tank.avatar!, tank.player);
        return tank.weaponCollection[0]!;
    }

    /// <summary>Runs on the server: fires a shot of the first player.</summary>
    public static Projectile Shoot(
        string template,
        Vector3 from,
        Vector2 direction,
        float time = 0,
        Vector2 initialVelocity = default,
        float damageMultiplier = 1
    )
    {
        var shot = NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(
            Resources.Load<Projectile>("NetworkWorldObjects/" + template),
            connection: null,
            from
        )!;
        shot.SetInitialValues(
            new(TankMatch.GetPlayer(1)),
            direction,
            initialVelocity,
            holdTime: 0,
            shotNumber: 0,
            time,
            damageMultiplier,
            additionalDamage: 0
        );
        return shot;
    }

    public static List<Projectile> GetShots()
    {
        var all = new List<Projectile>();
        Scenes.FindAll(all);
        return all;
    }

    /// <summary>Degrees counter-clockwise from up.</summary>
    public static float GetAngle(Vector2 direction) => MathF.Round(direction.GetAngle()) + 0f;

    /// <summary>Adds a wall. Its upper edge is at this height, where negative is up.</summary>
    public static void PutWall(float x, float y, float height = -1.6f, int layer = Layers.wall)
    {
        var wall = new SceneObject("Wall") { layer = layer };
        wall.transform.position = new(x, y, height);
        wall.AddComponent<BoxCollider>().size = new(6, 0.1f);
    }
}
