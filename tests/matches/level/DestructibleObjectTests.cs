/*
 * Tests resource heaps, explosive drums and barriers that take damage, break and come back, and
 * checks that server and clients end up in the same state. Open builds a match from the sheets
 * below and an arena text; a test then deals damage inside the server's Run, advances simulated
 * time past the delays set in the sheets, and compares short text descriptions taken inside each
 * peer's Run. The lookups search the scenes of whichever peer is running, so they belong inside a
 * Run call. Expected results depend on the sheets' delays, radii and health, so a change there can
 * shift the waits and figures in the tests.
 */
using System.Numerics;
using BackendPlatform;
using Game;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.Level;

public sealed class DestructibleObjectTests
{
    /// <summary>
    /// The two dollar signs make only double braces insert a value, so the single braces of the
    /// sheet's own syntax stay as text. A broken heap or drum changes in two steps: damageDelay
    /// runs after the hit, and resetDelay while it comes back. The Place trigger of radius 3 is
    /// what lets a tank nearby hold back a heap's return.
    /// </summary>
    private static readonly string _templates = $$"""
        asset Area : Layer                    number={{Layers.area}}  meets=[LocalTank]
        asset LocalTank : Layer               number={{Layers.localTank}}
        asset Shake : AnimationClip
        asset Dear : LevelProgressionTemplate   levelCosts=[0 600]
        asset Eager : Weak                    stats={levelChargeMultiplier=1}
        asset Growth : LevelProgression       template=Dear  levels=[{stats=Eager collections=[Unarmed]} {stats=Eager collections=[Unarmed]}]
        asset Tank_Growing : Tank_StandardHeal  levelProgression=Growth
        template Heap                         layer={{Layers.staticResource}}
          + CircleCollider                    radius=1
          + DestructibleStaticObjectDamageReceiverCollision  damageReceiver=StaticResource
          + StaticResource                    maxHealth=100  damageDelay=0.1  resetDelay=0.3  visualComponentRenderer=Pile/MeshRenderer
                                              resourcesOverHealthPercentage=[(0, 10) (1, 15.5)]  resourceDropTemplate=CogDrop
                                              damagedAnimation=Animation
          + Animation                         clip=Shake
          Pile
            + MeshRenderer
          Place                               layer={{Layers.area}}
            + CircleCollider                  radius=3  isTrigger=true
            + DestructibleStaticObjectSpawnAreaTrigger  staticObject=StaticResource
        template Drum
          + DestructibleExplosive             maxHealth=30  damageDelay=0.1  resetDelay=0.3  respawnDelay=1  activeObject=Whole  destroyedObject=Wreck
                                              explosionTemplate=Bang  explosionRadius=3
                                              explosionDamageSettings=[{collisionFlags=-33 centerDamage=50 edgeDamage=50}]
          Whole                               layer={{Layers.explosive}}
            + CircleCollider                  radius=1
            + DestructibleStaticObjectDamageReceiverCollision  damageReceiver=DestructibleExplosive
          Wreck
        asset Whole : Mesh
        asset Cracked : Mesh
        asset Rubble : Mesh
        template Wall                         layer={{Layers.barrier}}
          + BoxCollider                       size=(4, 1)
          + MeshRenderer
          + DestructibleBarrier               maxHealth=100  damageDelay=0.1
                                              destructibleBarrierStates=[{mesh=Whole normalizedDamage=1} {mesh=Cracked normalizedDamage=0.5} {mesh=Rubble}]
        """;
    private const string cogs = """
        template Cog
          + ResourceDropItem                  rotateTransform=Piece  bounceTransform=Piece  highlightTransform=Piece
          Piece
        """;
    /// <summary>
    /// CogDrop builds on Cog from the sheet above, and the templates before them name CogDrop and
    /// Bang, so the three sheets must be loaded together. The duration of 60 outlasts the test that
    /// counts drops, so none expires before the count.
    /// </summary>
    private const string drops = """
        template CogDrop
          + ResourceDrop                      resourceDropIncrement=10  dropTemplate=Cog  duration=60
        template Bang
          + Explosion
        """;

    /// <summary>
    /// Loss is off unless a test asks for it, which keeps the short waits between steps
    /// predictable; the one-way delay of 75 ms still has to fit into any wait before a client is
    /// checked.
    /// </summary>
    private static PlayerMatch Open(string arena, int clients = 1, bool hosted = false, float loss = 0) =>
        new(
            clients,
            delay: 0.075,
            loss: loss,
            hosted: hosted,
            arena: arena,
            more: [("Objects.sheet", _templates), ("Effects/Cogs.sheet", cogs), ("NetworkWorldObjects/Cogs.sheet", drops)]
        );

    /// <summary>Whether each heap is solid (S) and visible (V), in the order of their names.</summary>
    private static string Describe()
    {
        // Sorting by name makes the texts of two peers comparable, whatever order the search
        // returns. The collider is the heap's own, not that of its Place child, and visibility is
        // read from the object that holds the renderer. A heap that is drawn but can be driven
        // through gives "-V".
        var heaps = new List<StaticResource>();
        Scenes.FindAll(heaps);
        return string.Join(
            ' ',
            heaps
                .OrderBy(static heap => heap.sceneObject.name)
                .Select(static heap =>
                    (heap.GetComponent<CircleCollider>()!.enabled ? "S" : "-")
                    + (heap.visualComponentRenderer!.sceneObject.activeSelf ? "V" : "-")
                )
        );
    }

    private static StaticResource heap
    {
        get
        {
            // Takes the first heap found, so it suits only arenas with a single heap; with none,
            // the index throws.
            var heaps = new List<StaticResource>();
            Scenes.FindAll(heaps);
            return heaps[0];
        }
    }

    /// <summary>
    /// Player 0 means that nobody dealt the damage: it gives a default reference and skips the
    /// player lookup. The hit is passed as not predicted and must run on the server.
    /// </summary>
    private static void Hit(int player, int damage) =>
        heap.Damage(player == 0 ? default : new TankPlayer.TankPlayerReference(GetPlayer(player)), damage, predicted: false);

    private static int CountDrops()
    {
        var lying = new List<ResourceDrop>();
        Scenes.FindAll(lying);
        return lying.Count;
    }

    /// <summary>
    /// Sets the position directly on the server's tank, without driving there. The player must
    /// already have a tank, or the lookup's result cannot be used.
    /// </summary>
    private static void MoveTank(int player, Vector3 place) =>
        PlayerTank.GetTankForReference(GetPlayer(player).tank.tankId)!.transform.position = place;

    /// <summary>
    /// Each row adds up to at least the heap's 100 health: 100, 120, and sevens, of which fourteen
    /// make 98 and leave 2 for one more. Damage beyond the last point of health must not change the
    /// payment.
    /// </summary>
    [TestCase(100), TestCase(50, 70), TestCase(7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7, 7)]
    public void AHeapPaysTheSameWhateverTheSizesOfTheHits(params int[] hits)
    {
        using var match = Open("  Heap : Heap\n");
        match.server.Run(static () =>
        {
            // The inventory must hold the tank before the client chooses it, and the choice needs
            // time to reach the server before the spawn.
            backend.inventories["1"] = [new InventoryItem { itemId = "Tank_Growing", remainingUses = 1 }];
        });
        match.clients[0].Run(static () => ChooseTank("Tank_Growing"));
        match.Advance(seconds: 0.5);
        match.server.Run(static () => Assert.That(GetPlayer(1).SpawnTank(0, -8, force: true)));
        match.Advance(seconds: 1);
        AssertAll(match, "SV");
        foreach (int hit in hits)
        {
            match.server.Run(hit, static hit => Hit(player: 1, hit));
            // Shorter than the damageDelay of 0.1 s, so a hit lands while the delay of the one
            // before is still running.
            match.Advance(seconds: 0.04);
        }
        match.Advance(seconds: 0.15);
        // The heap's curve runs from 15.5 at full health to 10 at none, and the fraction is not
        // paid. Of the 15, the tank gets 5 and the other 10 lie in one drop, as
        // resourceDropIncrement is 10.
        Assert.That(
            match.server.Run(static () => (PlayerTank.GetTankForReference(GetPlayer(1).tank.tankId)!.resources, CountDrops())),
            Is.EqualTo((5, 1)),
            "15 when whole, of which 10 are spilled"
        );
    }

    [Test]
    public void AHeapComesBackWhenNoTankStandsInItsPlace()
    {
        using var match = Open("  Heap : Heap\n", clients: 2);
        match.server.Run(static () => Assert.That(GetPlayer(1).SpawnTank(0, -8, force: true)));
        match.server.Run(static () => GetPlayer(2).SpawnTank(8, 0, force: true));
        match.Advance(seconds: 1);
        // Two units from the centre is inside the Place radius of 3 but outside the heap's own
        // radius of 1. The wait that follows lets the trigger notice the tank before the heap is
        // broken.
        match.server.Run(static () => MoveTank(1, new(0, -2, 0)));
        match.Advance(seconds: 0.2);
        match.server.Run(static () => Hit(player: 2, 100));
        // The heap is hidden at once, but its collider stays until damageDelay has passed.
        AssertHeap(match.server, "S-", "it takes a moment");
        match.Advance(seconds: 1);
        // The delays of 0.1 and 0.3 s are long over, so only the tank in its place keeps the heap
        // away.
        AssertAll(match, "--");
        match.server.Run(static () => MoveTank(1, new(0, -8, 0)));
        match.Advance(seconds: 0.2);
        // With the place free the heap is shown first and turns solid only after resetDelay: 0.2 s
        // is too early for that, 0.7 s in all is enough.
        AssertHeap(match.server, "-V", "announced");
        match.Advance(seconds: 0.5);
        AssertAll(match, "SV");
    }

    [Test]
    public void AHostSeesTheHitsOfItsGuests()
    {
        using var match = Open("  Heap : Heap\n", hosted: true);
        match.server.Run(static () => Hit(player: 1, 10));
        // Read with no time advanced after the hit, so the host has to start the animation while
        // the damage is being dealt.
        Assert.That(match.server.Run(static () => heap.damagedAnimation!.isPlaying));
    }

    [Test]
    public void PeersAgreeDespiteLoss()
    {
        // The heaps stand at x = -10, -6, -2, 2, 6 and 10, and y = 3. Both tanks spawn at y = -8,
        // well outside every Place, so no return is held back.
        using var match = Open(
            string.Concat(Enumerable.Range(0, 6).Select(static i => $"  Heap{i} : Heap  position=({i * 4 - 10}, 3)\n")),
            clients: 2,
            hosted: true,
            loss: 0.02f
        );
        match.server.Run(static () => Assert.That(GetPlayer(1).SpawnTank(0, -8, force: true)));
        match.server.Run(static () => GetPlayer(2).SpawnTank(4, -8, force: true));
        match.Advance(seconds: 1);
        for (int i = 0; i < 60; i++)
        {
            match.server.Run(
                i,
                static i =>
                {
                    var heaps = new List<StaticResource>();
                    Scenes.FindAll(heaps);
                    // Steps of 5 through 6 heaps give 0, 5, 4, 3, 2, 1 and round again. Each heap
                    // is thus hit every 0.66 s, longer than its two delays together, and 40 damage
                    // a time breaks it on the third hit.
                    heaps[i * 5 % heaps.Count].Damage(new(GetPlayer(1 + i % 2)), 40, predicted: false);
                }
            );
            match.Advance(seconds: 0.11);
        }
        match.Advance(seconds: 1);
        // The server's own state is the yardstick, since the test asks for agreement and not for a
        // certain outcome.
        AssertAll(match, match.server.Run(static () => Describe()));
    }

    /// <summary>Everything is hit at random moments, while the second player leaves and returns.</summary>
    [Test]
    public void WhoComesBackOrJoinsDuringAHitOrAResetAgreesASecondLater()
    {
        // The objects stand at least 6 units apart, so the drum's blast of radius 3 reaches
        // neither heaps, wall nor tanks. The indented line gives this one wall a respawnDelay,
        // which its template does not set.
        using var match = Open(
            """
              Heap : Heap
              Other : Heap                    position=(0, 6)
              Drum : Drum                     position=(9, 0)
              Wall : Wall                     position=(9, 6)
                + DestructibleBarrier         respawnDelay=0.4
            """,
            clients: 2,
            loss: 0.02f
        );
        match.server.Run(static () => Assert.That(GetPlayer(1).SpawnTank(0, -8, force: true)));
        match.server.Run(static () => Assert.That(GetPlayer(2).SpawnTank(4, -8, force: true)));
        match.Advance(seconds: 1);
        // Starts the draws below from a fixed state, so that a failing round can be repeated.
        Random.state = 1;
        for (int round = 0; round < 12; round++)
        {
            for (int i = 0; i < 10; i++)
            {
                match.server.Run(Random.Range(20, 110), static damage => HitAll(damage));
                match.Advance(Random.Range(0, 10));
                // At x = 90 the second tank is far from all the objects; otherwise it goes back to
                // where it spawned.
                match.server.Run(Random.Range(0, 2), static away => MoveTank(2, new(away == 1 ? 90 : 4, -8, 0)));
                match.Advance(Random.Range(0, 10));
            }
            // The last draw may have left the tank away, so it is brought back before the states
            // are compared.
            match.server.Run(static () => MoveTank(2, new(4, -8, 0)));
            // Joins straight after the last hits, with no wait between, so the newcomer can arrive
            // in the middle of a hit or a reset.
            if (round == 4)
                match.JoinAndWatch(1);
            // Longer than the drum's delays of 0.1, 1 and 0.3 s put together, the longest here, so
            // everything has settled.
            match.Advance(seconds: 2.5);
            var expected = match.server.Run(static () => DescribeAll());
            foreach (var client in match.clients)
                Assert.That(client.Run(static () => DescribeAll()), Is.EqualTo(expected), $"{client.name}: round {round}");
        }
    }

    private static List<DestructibleStaticObject> FindAll()
    {
        var objects = new List<DestructibleStaticObject>();
        Scenes.FindAll(objects);
        return objects;
    }

    private static void HitAll(int damage)
    {
        foreach (var found in FindAll())
            found.Damage(default, damage, predicted: false);
    }

    /// <summary>
    /// Needs exactly one barrier in the arena, as Single throws otherwise. The mesh name tells
    /// which damage state the barrier shows.
    /// </summary>
    private static string DescribeAll() =>
        $"{Describe()} {DescribeDrums()} {FindAll().OfType<DestructibleBarrier>().Single().GetComponent<MeshRenderer>()!.mesh!.name}";

    /// <summary>Each drum is 3 units from the next, and the tank as far from the last one.</summary>
    [Test]
    public void ADrumSetsOffTheNextAndComesBack()
    {
        using var match = Open("  One : Drum\n  Two : Drum  position=(0, 3)\n  Far : Drum  position=(0, 12)\n");
        match.server.Run(static () => Assert.That(GetPlayer(1).SpawnTank(0, -3, force: true)));
        match.Advance(seconds: 3); // a tank that has just landed is invincible
        // The blast of Two reaches One, 3 units away, and its 50 damage exceeds One's 30 health,
        // so One explodes too and reaches the tank. Far is 9 units from Two and stays whole.
        match.server.Run(static () =>
            FindDrums().Single(static drum => drum.sceneObject.name == "Two").Damage(default, 30, predicted: false)
        );
        match.Advance(seconds: 0.6);
        foreach (var peer in (Peer[])[match.server, match.clients[0]])
            Assert.That(peer.Run(static () => DescribeDrums()), Is.EqualTo("Far:True One:False Two:False"), peer.name);
        // The tank is 3 units from One but 6 from Two, so it loses 50 once; a second blast would
        // have cost it another 50.
        Assert.That(
            match.server.Run(static () => PlayerTank.GetTankForReference(GetPlayer(1).tank.tankId)!.health),
            Is.EqualTo(50),
            "only the nearer drum reaches it"
        );
        // Makes 2.1 s since the hit. One breaks last, at about 0.2 s, and its respawnDelay and
        // resetDelay add 1.3 s.
        match.Advance(seconds: 1.5);
        foreach (var peer in (Peer[])[match.server, match.clients[0]])
            Assert.That(peer.Run(static () => DescribeDrums()), Is.EqualTo("Far:True One:True Two:True"), peer.name);
    }

    /// <summary>The client's next frame brings the end of the hit and the reset at once.</summary>
    [Test]
    public void WhoPausesDuringAHitSeesTheDrumComeBack()
    {
        using var match = Open("  Drum : Drum\n    + DestructibleExplosive  damageDelay=0.3\n");
        match.server.Run(static () => Assert.That(GetPlayer(1).SpawnTank(0, -8, force: true)));
        match.Advance(seconds: 1);
        match.server.Run(static () => HitAll(30));
        // Stops inside the damageDelay, raised to 0.3 s for this drum, so the client has seen the
        // hit but not its end.
        match.Advance(seconds: 0.2);
        var client = match.clients[0];
        // A client that is not in the list is not run by Advance. The server meanwhile finishes
        // the hit and brings the drum back.
        match.clients.Clear();
        match.Advance(seconds: 2);
        // One single frame stands in for the 2 s missed. The client then rejoins the list, so that
        // the last wait runs it again.
        client.RunFrame(2);
        match.clients.Add(client);
        match.Advance(seconds: 0.5);
        foreach (var peer in (Peer[])[match.server, client])
            Assert.That(peer.Run(static () => DescribeDrums()), Is.EqualTo("Drum:True"), peer.name);
    }

    private static List<DestructibleExplosive> FindDrums()
    {
        var drums = new List<DestructibleExplosive>();
        Scenes.FindAll(drums);
        return drums;
    }

    /// <summary>
    /// Gives text such as "Far:True One:False", sorted by name so that peers can be compared; True
    /// means that the intact object is the one shown.
    /// </summary>
    private static string DescribeDrums() =>
        string.Join(
            ' ',
            FindDrums()
                .OrderBy(static drum => drum.sceneObject.name)
                .Select(static drum => drum.sceneObject.name + ":" + drum.activeObject.activeSelf)
        );

    /// <summary>
    /// Despite its name, normalizedDamage is compared with the health that is left, and the lowest
    /// entry not below it wins. 49 damage leaves 0.51 and shows Whole, 50 leaves 0.5 and shows
    /// Cracked, 99 leaves 0.01 and still shows Cracked, and 100 leaves 0, which selects Rubble.
    /// </summary>
    [TestCase(0, "Whole"), TestCase(49, "Whole"), TestCase(50, "Cracked"), TestCase(99, "Cracked"), TestCase(100, "Rubble")]
    public void ABarrierShowsItsDamage(int damage, string look)
    {
        using var match = Open("  Wall : Wall\n", clients: 0);
        match.server.Run(
            damage,
            static damage =>
            {
                var walls = new List<DestructibleBarrier>();
                Scenes.FindAll(walls);
                walls[0].Damage(default, damage, predicted: false);
            }
        );
        // Past the damageDelay of 0.1 s, after which the collider of a destroyed wall is off.
        match.Advance(seconds: 0.2);
        Assert.That(
            match.server.Run(static () =>
            {
                var walls = new List<DestructibleBarrier>();
                Scenes.FindAll(walls);
                return (walls[0].GetComponent<MeshRenderer>()!.mesh!.name, walls[0].GetComponent<BoxCollider>()!.enabled);
            }),
            Is.EqualTo((look, damage < 100))
        );
    }

    private static void AssertHeap(Peer peer, string expected, string why) =>
        Assert.That(peer.Run(static () => Describe()), Is.EqualTo(expected), why);

    /// <summary>
    /// Checks the server first and then the clients, naming the peer that differs. Clients lag
    /// behind by the delay, so time must be advanced after a change before this is called.
    /// </summary>
    private static void AssertAll(PlayerMatch match, string expected)
    {
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => Describe()), Is.EqualTo(expected), peer.name);
    }
}
