/*
 * Tests how spilled resources become pickups and whether every peer ends up with the same ones.
 * Each test opens a TankMatch, acts on the server, lets match time pass with Advance and then asks
 * the peers what their own scenes hold. Code passed to Run looks at the peer it runs on, so it
 * hands results back as return values, and only those are compared. Nothing reaches a client
 * without an Advance between the act on the server and the question.
 */
using System.Numerics;
using Game;
using Tests.OfTanks;

namespace Tests.OfModes;

public sealed class DropTests
{
    /// <summary>All peers follow the same paths, although the position of a drop loses precision on the wire.</summary>
    private const float positionError = 0.001f;

    /// <summary>
    /// The doubled dollar sign makes only doubled braces insert a value, so the single braces of
    /// the sheet syntax stay as they are. The second level costs 600, which one pickup of 10 does
    /// not reach but a huge drop does.
    /// </summary>
    private static readonly string _gear = $$"""
        asset Pickup : Layer                   number={{Layers.pickup}}  meets=[{{Layers.localTank}}]
        asset Dear : LevelProgressionTemplate  levelCosts=[0 600]
        asset Eager : Strong                   stats={levelChargeMultiplier=1}
        asset Growth : LevelProgression        template=Dear  levels=[{stats=Eager collections=[LegsGuns]} {stats=Eager collections=[LegsGuns]}]
        asset Tank_Growing : Settings.Tank     levelProgression=Growth
        """;
    private const string effects = """
        template Cog                           layer=Pickup
          + CircleCollider                     radius=0.5  isTrigger=true  enabled=false
          + ResourceDropItem                   pickupDelay=0.3  pickupDuration=0.2
                                               rotateTransform=Piece  bounceTransform=Piece  highlightTransform=Piece
          Piece
        """;
    /// <summary>
    /// An increment of 10 turns 64 resources into 6 pickups, and the odd 4 add no seventh. Flights
    /// last 0.5 to 0.8 seconds, so a check before 0.5 seconds sees pickups in the air.
    /// </summary>
    private const string drops = """
        template CogDrop
          + ResourceDrop                       resourceDropIncrement=10  dropTemplate=Cog  duration=20  radiusRange=(1.5, 6)
                                               animationTimeRange=(0.5, 0.8)  gravity=30  bouncePercentage=0.5  maxBounces=2
        """;

    /// <summary>The tanks stand 3 units apart, the first one at (-3, 0).</summary>
    private static TankMatch Begin(int clients = 1, string objects = drops) =>
        new(clients, delay: 0.05, more: _gear, objects: objects, tank: "Tank_Growing", effects: effects);

    /// <summary>
    /// Call it only within the server's Run, as it creates the network object there before it drops
    /// the resources.
    /// </summary>
    private static void Spill(int resources, Vector2 place) =>
        NetworkWorldDynamicBehaviour
            .CreateNetworkObjectServer(
                Resources.Load<ResourceDrop>("NetworkWorldObjects/CogDrop"),
                connection: null,
                new Vector3(place, 0)
            )!
            .Drop(resources);

    /// <summary>
    /// Leaves out inactive pickups, so the count falls as soon as a pickup is collected and
    /// switched off.
    /// </summary>
    private static List<ResourceDropItem> FindCogs()
    {
        var cogs = new List<ResourceDropItem>();
        Scenes.FindAll(cogs);
        return cogs;
    }

    private static Vector3[] GetPlaces() => [.. FindCogs().Select(static cog => cog.transform.position)];

    /// <summary>
    /// Counts are compared first, as a surplus pickup would not show in the distances.
    /// </summary>
    private static void AssertSameCogs(Peer peer, Vector3[] expected)
    {
        var places = peer.Run(static () => GetPlaces());
        Assert.That(places, Has.Length.EqualTo(expected.Length), peer.name);
        // Peers may list their pickups in different orders, so each expected place looks for its
        // nearest counterpart instead of the one with the same index.
        foreach (var place in expected)
            Assert.That(places.Min(other => Vector3.Distance(place, other)), Is.LessThan(positionError), peer.name);
    }

    [Test]
    public void EveryPeerLaysOutTheSamePickupsAndLateJoinersTheRest()
    {
        using var match = Begin();
        match.server.Run(static () => Spill(64, new(0.37f, 22.21f)));
        match.Advance(seconds: 0.4);
        Assert.That(match.clients[0].Run(static () => FindCogs().Count), Is.EqualTo(6), "in the air");
        // Now 1.9 seconds after the spill, well past the longest flight of 0.8, so places no
        // longer change while they are compared.
        match.Advance(seconds: 1.5);
        AssertSameCogs(match.clients[0], match.server.Run(static () => GetPlaces()));

        match.server.Run(static () => MoveTankTo(FindCogs()[1]));
        match.Advance(seconds: 1);
        // One pickup gone from six, and one increment of 10 gained.
        Assert.That(match.server.Run(static () => (FindCogs().Count, TankMatch.GetTank(1).resources)), Is.EqualTo((5, 10)));
        match.JoinWithTank();
        // Brings the newcomer's tank near the drop, so that its client is told of the five pickups
        // still lying there.
        match.server.Run(static () => TankMatch.GetTank(2).transform.position = new(0, 28, 0));
        match.Advance(seconds: 1);
        foreach (var client in match.clients)
            AssertSameCogs(client, match.server.Run(static () => GetPlaces()));
        match.Advance(seconds: 15);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => FindCogs().Count), Is.Zero, "they lie for 20 seconds");
    }

    [Test]
    public void WhoComesNearWhileADropFliesFindsItsPickupsWhereTheyLie()
    {
        using var match = Begin();
        match.server.Run(static () =>
        {
            // That is 82 units from the coming drop, too far for the client to be told of it.
            TankMatch.GetTank(1).transform.position = new(0, -60, 0);
        });
        match.Advance(seconds: 1);
        match.server.Run(static () => Spill(64, new(0, 22)));
        match.Advance(seconds: 0.1);
        Assert.That(match.clients[0].Run(static () => FindCogs().Count), Is.Zero);
        match.server.Run(static () =>
        {
            // Only 0.1 seconds after the spill, less than the shortest flight, so the client first
            // hears of the drop while it is under way.
            TankMatch.GetTank(1).transform.position = new(0, 28, 0);
        });
        match.Advance(seconds: 2);
        AssertSameCogs(match.clients[0], match.server.Run(static () => GetPlaces()));
    }

    private static void MoveTankTo(ResourceDropItem cog) => TankMatch.GetTank(1).transform.position = cog.transform.position;

    /// <summary>A client keeps 200 messages until it plays them.</summary>
    [Test]
    public void ClientsHearOfEveryPickupOfALargeDropThatIsCollectedAtOnce()
    {
        using var match = Begin();
        match.server.Run(static () => Spill(999999, new(0, 22)));
        match.Advance(seconds: 1.5);
        // At 10 each, 999999 resources would make 99999 pickups, but a drop stops at 255.
        Assert.That(match.clients[0].Run(static () => FindCogs().Count), Is.EqualTo(255));
        // All 255 are collected within one call, more than the 200 messages that a client keeps
        // waiting.
        match.server.Run(static () => CollectAll());
        match.Advance(seconds: 2);
        Assert.That(match.server.Run(static () => (FindCogs().Count, TankMatch.GetTank(1).canLevelUp)), Is.EqualTo((0, true)));
        Assert.That(match.clients[0].Run(static () => FindCogs().Count), Is.Zero);
    }

    /// <summary>After a packet loss, a client hears of both at once.</summary>
    [Test]
    public void APickupThatIsCollectedBeforeItIsShownReturnsToItsPool()
    {
        using var match = Begin();
        match.server.Run(static () => Spill(64, new(0, 22)));
        match.Advance(seconds: 1.5);
        Assert.That(
            match
                .clients[0]
                .Run(static () =>
                {
                    var cog = FindCogs()[0];
                    // Hiding the pickup first puts it in the state of one whose collection arrives
                    // before it is shown.
                    cog.sceneObject.SetActive(false);
                    cog.Collect(TankMatch.localPlayer.tank, elapsedTime: 0);
                    // Of the six pickups, five remain in use and the collected one must be back
                    // among the inactive, not lost to both counts.
                    return (cog.recycler.activeObjects, cog.recycler.inactiveObjects);
                }),
            Is.EqualTo((5, 1))
        );
    }

    /// <summary>
    /// Hands every pickup to the first drop found, so it needs a scene with exactly one drop. The
    /// pickups come in a list of their own, which does not change while they are collected.
    /// </summary>
    private static void CollectAll()
    {
        var drops = new List<ResourceDrop>();
        Scenes.FindAll(drops);
        foreach (var cog in FindCogs())
            drops[0].CollectItem(cog, new(TankMatch.GetTank(1)));
    }

    [Test]
    public void ABeatenTankLeavesAThirdOfItsResources()
    {
        using var match = Begin();
        match.server.Run(static () =>
        {
            var tank = TankMatch.GetTank(1);
            // The template must be in place before the damage, as the drop is made when the tank
            // is destroyed.
            tank.resourceDropTemplate = Resources.Load<ResourceDrop>("NetworkWorldObjects/CogDrop");
            tank.GiveResources(100);
            tank.Damage(default, 1000, predicted: false);
        });
        match.Advance(seconds: 0.5);
        // A third of 100 is 33, which makes three pickups of 10.
        Assert.That(match.clients[0].Run(static () => FindCogs().Count), Is.EqualTo(3));
    }
}
