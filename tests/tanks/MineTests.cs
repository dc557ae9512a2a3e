using System.Numerics;
using Game;

namespace Tests.OfTanks;

/// <summary>What mines do to those who touch them, and what comes out of them.</summary>
public class MineTests : EngineTest
{
    private static readonly string _layers = $"""
        asset Mined : Layer                     number={Layers.mine}  meets=[{Layers.localTank} {Layers.remoteTank}]
        """;

    private static readonly string _mines = $$"""
        template Dud                            layer={{Layers.mine}}
          + Mine
          + CircleCollider                      radius=0.5  isTrigger=true

        template Tack : Dud
          + MineNodes.DamageTank                damageAmount=8.9
          + MineNodes.DestroyOnContact

        template Hot : Dud
          + MineNodes.DamageTank                damageAmount=12

        template Firecracker : Dud
          + MineNodes.CreateExplosionOnContact  template=Bang  explosionRadius=2
                                                damageSettings=[{explosionCenterDamage=30 explosionEdgeDamage=30}]
          + MineNodes.DestroyOnContact

        template Bomb : Dud
          + MineNodes.DestroyAfterTime          destroyTime=0.2
          + MineNodes.CreateExplosionOnDestroy  template=Bang  explosionRadius=2
                                                damageSettings=[{explosionCenterDamage=20 explosionEdgeDamage=20}]

        template Fuse : Dud
          + MineNodes.CreateExplosionAfterTime  template=Bang  explosionRadius=2  explosionTime=0.2
                                                damageSettings=[{explosionCenterDamage=25 explosionEdgeDamage=25}]

        template Burst : Dud
          + MineNodes.CreateTankSpawnedItemsOnContact  template=Everlasting  createdProjectiles=3  coneAngle=90

        // It meets nobody.
        template Launcher
          + Mine                                inheritRotation=true
          + MineNodes.CreateTankSpawnedItemsAfterTime  template=Everlasting  createdProjectiles=6  coneAngle=360  creationTime=0.05
          + MineNodes.DestroyAfterTime          destroyTime=0.2

        template Spinning : Dud
          + MineNodes.Rotate                    rotationRate=90

        template Wobbling : Dud
          + Mine                                inheritRotation=true
          + MineNodes.RotateRange               rotationRange=40  rotationRate=0.5

        template Sized : Dud
          + MineNodes.Scale                     scaleCurve=Shots([(0, 1) (4, 3)])

        template Swelling : Dud
          + MineNodes.Scale                     scaleCurve=[(0, 1) (1, 2)]
        """;

    /// <summary>It lies under the second player's tank, which has 10 shield and 100 health.</summary>
    [TestCase("Dud", 0, 1, 0)]
    [TestCase("Tack", 8, 0, 0)]
    [TestCase("Hot", 12, 1, 0, TestName = "It hurts whoever drives onto it, not whoever stays")]
    [TestCase("Firecracker", 30, 0, 0)]
    [TestCase("Bomb", 20, 0, 0)]
    [TestCase("Fuse", 25, 1, 0)]
    [TestCase("Burst", 0, 1, 3)]
    [TestCase("Launcher", 0, 0, 6)]
    public void MinesActAsTheirNodesSay(string mine, int damage, int minesLeft, int shots)
    {
        using var match = new GunMatch(clients: 2, more: _layers, moreShots: _mines);
        match.tanks.server.Run(
            mine,
            static mine =>
            {
                Lay(mine, TankMatch.GetTank(2).localPosition);
                Lay("Hot", TankMatch.GetTank(1).localPosition); // his own
            }
        );
        match.tanks.Advance(seconds: 0.5);
        Assert.That(
            match.tanks.server.Run(static () =>
                (
                    GetDamage(1),
                    GetDamage(2),
                    GetMines().Count(static mine => mine.isActive) - 1,
                    GunMatch.GetShots().Count(static shot => shot.isActive)
                )
            ),
            Is.EqualTo((0, damage, minesLeft, shots))
        );
    }

    private static int GetDamage(int number) => 110 - TankMatch.GetTank(number).health - TankMatch.GetTank(number).shield;

    private static Mine Lay(string template, Vector2 place, int shotNumber = 0, float time = 0)
    {
        var mine = NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(
            Resources.Load<Mine>("NetworkWorldObjects/" + template),
            connection: null,
            new(place, -1)
        )!;
        mine.SetInitialValues(new(TankMatch.GetPlayer(1)), Vector2.UnitY, default, holdTime: 0, shotNumber, time, 1, 0);
        return mine;
    }

    private static List<Mine> GetMines()
    {
        var mines = new List<Mine>();
        Scenes.FindAll(mines);
        return mines;
    }

    /// <summary>Laid half a second ago, by the third shot of a magazine.</summary>
    [TestCase("Spinning", "45° 1")]
    [TestCase("Wobbling", "18° 1")]
    [TestCase("Sized", "0° 2")]
    [TestCase("Swelling", "0° 1.5")]
    public void EverybodySeesTheSameMine(string mine, string look)
    {
        using var match = new GunMatch(clients: 1, moreShots: _mines);
        match.tanks.server.Run(
            mine,
            static mine =>
            {
                Lay(mine, new(-3, 4), shotNumber: 2);
            }
        );
        match.tanks.Advance(seconds: 0.5);
        Assert.That(match.tanks.server.Run(static () => Describe(GetMines().Single())), Is.EqualTo(look));
        Assert.That(match.tanks.clients[0].Run(static () => Describe(GetMines().Single())), Is.EqualTo(look));
    }

    private static string Describe(Mine mine) =>
        FormattableString.Invariant($"{MathF.Round(mine.transform.euler.Z / 9) * 9}° {mine.transform.localScale.X:0.#}");

    [TestCase(Layers.pit, false)]
    [TestCase(Layers.lowBlock, false)]
    [TestCase(Layers.floor, true)]
    public void GunsLayNoMinesAbovePits(int layer, bool isLaid)
    {
        using var match = new GunMatch(clients: 1, more: "asset Layer : Endless  projectileTemplate=Dud", moreShots: _mines);
        Assert.That(
            match.tanks.server.Run(
                layer,
                static layer =>
                {
                    var tank = TankMatch.GetTank(1);
                    GunMatch.PutWall(tank.localPosition.X, tank.localPosition.Y + 1.2f, height: 0, layer);
                    var gun = GunMatch.Arm(tank, "Layer");
                    for (int i = 0; i < 2; i++)
                        gun.UpdateInput(firingInput: true, 100, replay: false);
                    return GetMines().Count;
                }
            ),
            Is.EqualTo(isLaid ? 1 : 0)
        );
    }
}
