/*
 * Tests the closing zone on real content, where sectors, spawn points and control points are
 * linked by hand and can fall out of step. Each test hosts a match in the loaded arena and keeps
 * its only Redzone in a static field, which the static helpers read. Zone changes take effect in
 * RunFrames, so a frame must pass between a capture and the next look at the zone.
 */
using System.Numerics;
using Game;

namespace Tests.OfModes;

/// <summary>The zone of the first arena, as the game ships it.</summary>
public class PlayroomZoneTests : EngineTest
{
    private static Redzone _zone = null!;

    [SetUp]
    public void OpenAMatch()
    {
        App.Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(4);
        _zone = Find<Redzone>().Single();
    }

    [TearDown]
    public void LeaveTheMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }

    [Test]
    public void MorePlayersOpenMoreSectors() =>
        Assert.That(new[] { 1, 4, 8, 16, 20, 64 }.Select(_zone.GetSectorCount), Is.EqualTo([4, 5, 7, 10, 12, 31]));

    /// <summary>Both lists are written by hand.</summary>
    [Test]
    public void EachSpawnPointBelongsToTheSectorInWhichItStands()
    {
        using var all = Assert.EnterMultipleScope();
        // Equivalence ignores order but not number, so a spawn point missing from all lists or
        // entered in two of them fails.
        Assert.That(_zone.sectors.SelectMany(static sector => sector.spawnPoints), Is.EquivalentTo(Find<SpawnPoint>()));
        foreach (RedzoneSector sector in _zone.sectors)
        {
            Assert.That(sector.spawnPoints, Is.Not.Empty, sector.sceneObject.name);
            sector.SetState(RedzoneSectorState.Closed);
            var area = sector.GetComponent<PolygonCollider>();
            var found = new Collider[40];
            foreach (SpawnPoint spawnPoint in sector.spawnPoints)
            {
                // Asks the physics which areas cover the spawn point, independently of the lists.
                // Areas may overlap, so the sector's own collider only has to be among those
                // found, of which the buffer holds 40.
                int count = Physics.OverlapPoint(
                    spawnPoint.transform.position.AsVector2(),
                    Layers.Mask(Layers.area),
                    found,
                    triggers: true
                );
                Assert.That(found.AsSpan(0, count).Contains(area), spawnPoint.sceneObject.name);
            }
        }
    }

    [Test]
    public void TheZoneStaysAroundAControlPointUntilItIsUsedUp()
    {
        // More players open more sectors, so idle ones are added until a second control point
        // gives the zone somewhere to go.
        while (Find<ControlPoint>().Count < 2)
            App.IdlePlayers.Add();
        ControlPoint center = FindCenter();
        Vector3 place = center.transform.position;
        TankPlayer visitor = TankPlayer.GetPlayer(1);
        visitor.tankSettings = TankPlayer.GetRandomStandardTank();
        // The tank stands right on the control point, so that it draws resources from it during
        // the following 10 seconds.
        visitor.SpawnTank(place.X, place.Y, force: true);
        for (int frame = 0; frame < 64 * 10; frame++)
        {
            RunFrames();
            Assert.That(FindCenter(), Is.SameAs(center));
        }
        // Without this, the loop above could pass merely because nobody ever used the point.
        Assert.That(center.resources, Is.LessThan(center.maxResources), "it has paid");
        center.Capture();
        RunFrames();
        Assert.That(FindCenter(), Is.Not.SameAs(center));
    }

    /// <summary>
    /// The centre is the control point whose sector has rank 0. Sectors without a rank are skipped,
    /// and Single throws unless exactly one remains.
    /// </summary>
    private static ControlPoint FindCenter() =>
        _zone.controlPointSectors.Single(static sector => Redzone.GetSectorRank(sector.index, out byte rank) && rank == 0).controlPoint;

    /// <summary>Alone, one sees the fewest sectors, and so the fewest control points to go on to.</summary>
    [Test]
    public void PlayReachesAllControlPointsFromEachOfThem()
    {
        const int longest = 60;
        var visited = new List<ControlPoint>();
        for (int i = 0; i < 10 * longest; i++)
        {
            // A lone player has just one control point open at a time, and Single fails if there
            // are more or none.
            ControlPoint point = Find<ControlPoint>().Single();
            visited.Add(point);
            point.Capture();
            RunFrames();
        }
        Assert.That(visited.Distinct().Count(), Is.EqualTo(9));
        // For each point, takes the 60 captures from its first visit on and expects all nine
        // points among them. This finds a point from which play would circle among a few others.
        foreach (ControlPoint start in visited.Distinct())
            Assert.That(visited.Skip(visited.IndexOf(start)).Take(longest).Distinct().Count(), Is.EqualTo(9), start.sceneObject.name);
    }
}
