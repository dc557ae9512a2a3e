using System.Numerics;
using Game;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfModes;

public sealed class ControlPointTests
{
    private static readonly string _templates = $"""
        asset Area : Layer                    number={Layers.area}  meets=[LocalTank]
        asset LocalTank : Layer               number={Layers.localTank}
        template Point                        layer={Layers.area}
          + PolygonCollider                   isTrigger=true  path=[(-3, -3) (-3, 3) (3, 3) (3, -3)]
          + ControlPoint                      resourceDropTemplate=CogDrop  maxResourceDrops=3  resourceDropInterval=2  spawnPoints=[(0, 2)]
        """;
    private const string cogs = """
        template Cog
          + ResourceDropItem                  rotateTransform=Piece  bounceTransform=Piece  highlightTransform=Piece
          Piece
        """;
    private const string drops = """
        template CogDrop
          + ResourceDrop                      resourceDropIncrement=10  dropTemplate=Cog  duration=60
        """;

    private static PlayerMatch Open(string arena, int clients = 1) =>
        new(
            clients,
            delay: 0.05,
            arena: arena,
            more: [("Points.sheet", _templates), ("Effects/Cogs.sheet", cogs), ("NetworkWorldObjects/Cogs.sheet", drops)]
        );

    /// <summary>The live points with what is left in them, and the number of drops that lie about.</summary>
    private static string Describe()
    {
        var points = new List<ControlPoint>();
        var lying = new List<ResourceDrop>();
        Scenes.FindAll(points);
        Scenes.FindAll(lying);
        return string.Join(' ', points.Select(static point => $"{point.sceneObject.name}:{point.resources}")) + " " + lying.Count;
    }

    [TestCase(0, 1), TestCase(24, 1), TestCase(25, 2), TestCase(37, 2), TestCase(38, 3), TestCase(100, 3)]
    public void MorePlayersOpenMoreControlPoints(int players, int points) =>
        Assert.That(ControlPoint.GetTarget(players), Is.EqualTo(points));

    [Test]
    public void APointPaysTheTanksInsideUntilItIsUsedUp()
    {
        using var match = Open("  Here : Point\n");
        match.server.Run(static () => GetPlayer(1).SpawnTank(0, -8, force: true));
        match.Advance(seconds: 2);
        AssertAll("Here:150 0");
        match.server.Run(static () => MoveTank(default));
        match.Advance(seconds: 1);
        AssertAll("Here:100 1"); // the first tank is paid at once
        match.Advance(seconds: 2);
        AssertAll("Here:50 2");
        match.server.Run(static () => MoveTank(new(20, 0, 0)));
        match.Advance(seconds: 4);
        AssertAll("Here:50 2");
        match.server.Run(static () => MoveTank(default));
        match.Advance(seconds: 1.5);
        AssertAll("Here:100 4"); // used up, and chosen again in the same frame

        void AssertAll(string expected)
        {
            foreach (var peer in (Peer[])[match.server, .. match.clients])
                Assert.That(peer.Run(static () => Describe()), Is.EqualTo(expected), peer.name);
        }
    }

    [Test]
    public void OnlyHitboxesLeadToATank()
    {
        using var match = Open("  Here : Point\n");
        match.server.Run(static () =>
        {
            GetPlayer(1).SpawnTank(0, -8, force: true);
            var hitboxes = new List<TankDamageReceiverCollision>();
            var points = new List<ControlPoint>();
            Scenes.FindAll(hitboxes, inactive: true);
            Scenes.FindAll(points, inactive: true);
            Assert.That(ControlPoint.GetTank(hitboxes[0].GetComponent<Collider>()!), Is.EqualTo(hitboxes[0].damageReceiver));
            Assert.That(ControlPoint.GetTank(points[0].GetComponent<Collider>()!), Is.Null);
        });
    }

    private static void MoveTank(Vector3 place) => PlayerTank.GetTankForReference(GetPlayer(1).tank.tankId)!.transform.position = place;

    [Test]
    public void AUsedUpPointMakesRoomForAnother()
    {
        using var match = Open("  West : Point  position=(-6, 0)\n  East : Point  position=(6, 0)\n");
        match.server.Run(static () => GetPlayer(1).SpawnTank(0, -8, force: true));
        match.Advance(seconds: 1);
        var seen = new HashSet<string>();
        for (int i = 0; i < 12; i++)
        {
            string point = match.server.Run(static () => Describe());
            Assert.That(match.clients[0].Run(static () => Describe()), Is.EqualTo(point));
            seen.Add(point);
            match.server.Run(static () =>
            {
                var points = new List<ControlPoint>();
                Scenes.FindAll(points);
                points.Single().Capture();
            });
            match.Advance(seconds: 0.5);
        }
        Assert.That(seen, Is.EquivalentTo(["West:150 0", "East:150 0"]));
    }
}
