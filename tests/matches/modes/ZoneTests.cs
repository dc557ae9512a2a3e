/*
 * Tests how the zone opens and closes sectors around the active control point, and what this does
 * to waiting players, tanks and clients. Open builds a small arena from the two sheets below. Most
 * of the tests then move the active point with MoveTo on the server, let simulated time pass and
 * read the result as a string with one letter for each sector. Durations follow from
 * sectorCloseTime, which is 4 seconds for each sector.
 */
using Game;
using Tests.OfPlayers;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfModes;

public class ZoneTests
{
    /// <summary>Five sectors in a row, each 20 wide. The three with a control point and a spawn point are apart.</summary>
    private static readonly string _arena = $"""
          Zone
            + Redzone                         controlPointSectors=[WestSector MiddleSector EastSector]  minConnectedControlPoints=2
                                              sectors=[WestSector MiddleSector EastSector WestStreet EastStreet]
                                              mapPercentageRange=(0.2, 1)  maxPlayers=10  reductionBuffer=0  sectorCloseTime=4
            WestSector : Sector               position=(-50, 0)
              + ControlPointRedzoneSector     controlPoint=WestPoint/ControlPoint  spawnPoints=[West/SpawnPoint]  playAreaSectorIndices=[0 3 1 4 2]
                                              orderedControlPointSectors=[WestSector MiddleSector EastSector]
            MiddleSector : Sector
              + ControlPointRedzoneSector     index=1  controlPoint=MiddlePoint/ControlPoint  spawnPoints=[Middle/SpawnPoint]
                                              playAreaSectorIndices=[1 3 4 0 2]  orderedControlPointSectors=[MiddleSector WestSector EastSector]
            EastSector : Sector               position=(50, 0)
              + ControlPointRedzoneSector     index=2  controlPoint=EastPoint/ControlPoint  spawnPoints=[East/SpawnPoint]
                                              playAreaSectorIndices=[2 4 1 3 0]  orderedControlPointSectors=[EastSector MiddleSector WestSector]
            WestStreet : Sector               position=(-25, 0)
              + RedzoneSector                 index=3
            EastStreet : Sector               position=(25, 0)
              + RedzoneSector                 index=4
          WestPoint : Point                   position=(-50, 0)
          MiddlePoint : Point
          EastPoint : Point                   position=(50, 0)
        """;
    /// <summary>
    /// Each sector reaches 12.5 to either side of its position and the positions are 25 apart, so
    /// neighbours share an edge. EastStreet ends and EastSector begins at x = 37.5, which the test
    /// of the border relies on.
    /// </summary>
    private static readonly string _templates = $"""
        asset Area : Layer                    number={Layers.area}  meets=[LocalTank]
        asset LocalTank : Layer               number={Layers.localTank}
        template Sector                       layer={Layers.area}
          + PolygonCollider                   isTrigger=true  path=[(-12.5, -10) (-12.5, 10) (12.5, 10) (12.5, -10)]
        template Point                        layer={Layers.area}
          + PolygonCollider                   isTrigger=true  path=[(-3, -3) (-3, 3) (3, 3) (3, -3)]
          + ControlPoint
        """;

    /// <summary>
    /// Stays null until the tank is destroyed, so that the assertion also fails if that never
    /// happens.
    /// </summary>
    private static bool? _burnt; // each peer has its own

    private static PlayerMatch Open(int clients, bool hosted = false) =>
        new(clients, hosted: hosted, arena: _arena, more: ("Zone.sheet", _templates));

    /// <summary>
    /// The letters stand in the order of the zone's sectors: west, middle, east, western street,
    /// eastern street. In xxoxo the eastern sector and its street are open.
    /// </summary>
    private static string states => string.Concat(GetZone().sectors.Select(static sector => "ofx"[(int)sector.state]));

    private static Redzone GetZone()
    {
        var zones = new List<Redzone>();
        Scenes.FindAll(zones);
        return zones[0];
    }

    /// <summary>
    /// Three points are in the arena, but only the active one may be found. Single throws if there
    /// is none or more than one.
    /// </summary>
    private static ControlPoint GetActivePoint()
    {
        var points = new List<ControlPoint>();
        Scenes.FindAll(points);
        return points.Single();
    }

    /// <summary>Uses points up until this one is active. The zone admits no point that is far from the last one.</summary>
    private static void MoveTo(string point)
    {
        // Capture does not take the next point as an argument, so it is repeated until the wanted
        // one comes up. The limit of 100 turns an endless search into a failed assertion.
        for (int i = 0; i < 100 && GetActivePoint().sceneObject.name != point; i++)
            GetActivePoint().Capture();
        Assert.That(GetActivePoint().sceneObject.name, Is.EqualTo(point));
    }

    [Test]
    public void AMatchBeginsAroundItsControlPoint()
    {
        using var match = Open(clients: 1);
        // Both positions are read in one call on the server, so no time passes between them.
        var (point, player) = match.server.Run(static () => (GetActivePoint().transform.position.X, GetPlayer(1).position.X));
        Assert.That(player, Is.EqualTo(point), "only the spawn point beside the control point is in use");
    }

    [Test]
    public void WaitingPlayersFollowTheZone()
    {
        using var match = Open(clients: 2);
        match.server.Run(static () => MoveTo("EastPoint"));
        match.Advance(seconds: 20);
        match.server.Run(static () => GetPlayer(1).SpectateRandomSpawnPoint());
        match.Advance(seconds: 1);
        // EastPoint lies at x = 50, so the waiting player has been sent to the only sector that
        // has both a spawn point and is still open.
        Assert.That(match.clients[0].Run(static () => localPlayer.position.X), Is.EqualTo(50));
        match.server.Run(static () => MoveTo("MiddlePoint"));
        match.Advance(seconds: 1);
        // MiddlePoint has no position in the sheet and therefore lies at 0.
        Assert.That(match.clients[0].Run(static () => localPlayer.position.X), Is.Zero, "nobody may spawn in a sector that closes");
    }

    /// <summary>Two players have two open sectors. In the order of their indices: o is open, f closing, x closed.</summary>
    [Test]
    public void SectorsCloseOneByOneAfterTheControlPointIsUsedUp()
    {
        using var match = Open(clients: 2);
        match.server.Run(static () => MoveTo("EastPoint"));
        // Long enough for everything to settle: sectors close one after another at 4 seconds each,
        // so even four of them need only 16.
        match.Advance(seconds: 20);
        // The settled state is the first entry, so the loop below only adds what changes.
        var seen = new List<string> { match.server.Run(static () => states) };
        match.server.Run(static () => MoveTo("MiddlePoint"));
        for (int second = 0; second < 12; second++)
        {
            if (second == 5)
                match.Join("3 Player 3"); // while a sector flashes
            match.Advance(seconds: 1);
            string now = match.server.Run(static () => states);
            // Clients are compared in each second, also the one that joins halfway and must learn
            // of a closing sector from its first state.
            Assert.That(match.clients.Select(static client => client.Run(static () => states)), Is.All.EqualTo(now));
            if (now != seen[^1])
                seen.Add(now);
        }
        // The middle sector lists its play area as 1, 3, 4, 0, 2, so the move leaves 1 and 3 open.
        // Sectors 2 and 4 start to flash together, but 2 closes before 4.
        Assert.That(seen, Is.EqualTo(["xxoxo", "xofof", "xoxof", "xoxox"]));
    }

    /// <summary>The move has reopened a closed one, which nobody needs once somebody has left.</summary>
    [TestCase(1, "xofof xoxof xoxfx xoxxx"), TestCase(20, "xoxfx xoxxx")]
    public void AReopenedSectorClosesWithAWarning(float secondsAfterTheMove, string expected)
    {
        using var match = Open(clients: 2);
        match.server.Run(static () => MoveTo("EastPoint"));
        match.Advance(seconds: 20);
        match.server.Run(static () => MoveTo("MiddlePoint"));
        match.Advance(secondsAfterTheMove);
        // One player needs a single open sector. A second after the move, 2 and 4 are still
        // flashing and close first, and only then sector 3 flashes and closes. After 20 seconds
        // those two are closed already, so only the last two states remain.
        match.server.Run(static () => NetworkTransportManager.instance.Disconnect(GetPlayer(2).id.owner!, "Left"));
        var seen = new List<string>();
        for (int second = 0; second < 20; second++)
        {
            match.Advance(seconds: 1);
            string now = match.server.Run(static () => states);
            Assert.That(match.clients[0].Run(static () => states), Is.EqualTo(now));
            // The list starts empty, and the first check keeps seen[^1] from throwing.
            if (seen.Count == 0 || now != seen[^1])
                seen.Add(now);
        }
        Assert.That(string.Join(' ', seen), Is.EqualTo(expected));
    }

    [Test]
    public void OnlyTheNextSectorCountsDownAlsoWhileThePlayersChange()
    {
        using var match = Open(clients: 2);
        match.server.Run(static () => MoveTo("EastPoint"));
        match.Advance(seconds: 20);
        match.server.Run(static () => MoveTo("MiddlePoint"));
        match.Advance(seconds: 1);
        // One of the 4 seconds has passed for sector 2. Sector 4 is closing too, but shows no
        // countdown until its turn.
        Assert.That(GetCountdowns(), Is.EqualTo("- - 3 - -"));
        match.Join("3 Player 3"); // opens another sector
        match.Advance(seconds: 1);
        // Had the new player restarted the countdown, this would be more than 2.
        Assert.That(GetCountdowns(), Is.EqualTo("- - 2 - -"));
        match.Advance(seconds: 2.5);
        // About 4.5 seconds after the move, sector 2 is closed and sector 4 is half a second into
        // its own countdown; the 3.5 seconds left are shown as 4.
        Assert.That(GetCountdowns(), Is.EqualTo("- - - - 4"));

        // A sector without a countdown has null here and appears as a dash.
        string GetCountdowns() =>
            match
                .clients[0]
                .Run(static () =>
                    string.Join(' ', GetZone().sectors.Select(static sector => sector.secondsLeft is { } left ? $"{left:0}" : "-"))
                );
    }

    [Test]
    public void OnlyClosedSectorsDamageTanks()
    {
        using var match = Open(clients: 2);
        match.server.Run(static () => MoveTo("EastPoint"));
        match.Advance(seconds: 20);
        match.server.Run(static () =>
        {
            // The tank must appear in the eastern sector, which is going to close. Spawn points
            // are drawn at random, so this repeats until the right one comes up.
            while (GetPlayer(1).position.X != 50)
                GetPlayer(1).SpectateRandomSpawnPoint();
        });
        match.Advance(seconds: 1);
        match.Spawn(1);
        Assert.That(GetHealth(), Is.EqualTo(100));
        match.server.Run(static () => MoveTo("MiddlePoint"));
        // Half a second before the sector closes: a flashing sector must do no harm yet.
        match.Advance(seconds: 3.5);
        Assert.That(GetHealth(), Is.EqualTo(100));
        Assert.That(match.clients[0].Run(static () => Redzone.localPlayerSector?.index), Is.EqualTo(2));
        // Now 4.5 seconds have passed since the move, so the sector is closed and the tank still
        // stands in it.
        match.Advance(seconds: 1);
        Assert.That(GetHealth(), Is.LessThan(100));

        // The flag is read inside the event, at the moment when the tank is destroyed, because it
        // is only of interest then.
        match.clients[0].Run(static () => localPlayer.onTankDestroyedByPlayer += static _ => _burnt = Redzone.burnsLocalPlayer);
        match.Advance(seconds: 3);
        Assert.That(match.clients[0].Run(static () => _burnt), Is.True, "the client knows what destroyed its tank");

        int GetHealth() => match.server.Run(static () => ((PlayerTank)GetPlayer(1).tank.id!.networkObject).health);
    }

    [Test]
    public void ATankOnTheBorderOfTwoClosedSectorsIsDamagedOnce()
    {
        using var match = Open(clients: 1);
        match.server.Run(static () => MoveTo("MiddlePoint"));
        match.Advance(seconds: 20);
        match.Spawn(1);
        Assert.That(match.server.Run(static () => states), Is.EqualTo("xoxxx"));
        match.server.Run(static () =>
        {
            // This is the edge that EastStreet and EastSector share, and the state above shows
            // both as closed.
            GetPlayer(1).tank.transform!.position = new(37.5f, 0, 0);
        });
        int health = 100;
        // Single frames make sure that the first loss of health is seen before a second one can
        // follow.
        while (health == 100)
        {
            match.Advance(frames: 1);
            health = match.server.Run(static () => ((PlayerTank)GetPlayer(1).tank.id!.networkObject).health);
        }
        // One hit costs 20. Damage from both sectors would leave 60.
        Assert.That(health, Is.EqualTo(80));
    }

    /// <summary>
    /// Only the indices 0 to 2 belong to sectors with a control point, so 3 and -1 cannot be a
    /// center, and 6 sectors are more than the five of the arena.
    /// </summary>
    [TestCase(3, 5)]
    [TestCase(-1, 5)]
    [TestCase(0, 6)]
    public void ClientsIgnoreAStateThatDoesNotFitTheArena(int center, int sectors)
    {
        using var match = Open(clients: 1);
        match
            .clients[0]
            .Run(
                (center, sectors),
                static wrong =>
                {
                    string before = states;
                    var writer = new BitWriter(16);
                    // The order of the writes must be the one in which DeserializeNetworkState
                    // reads. Only the first of the two states is wrong.
                    writer.Write(false);
                    Redzone.RedzoneState.SerializeRedzoneState(writer, new(wrong.center, wrong.sectors));
                    Redzone.RedzoneState.SerializeRedzoneState(writer, Redzone.RedzoneState.none);
                    writer.Write((byte)5);
                    // Handed to the zone directly, without a connection, so an exception would
                    // fail the test as well.
                    GetZone().DeserializeNetworkState(new BitReader(writer.buffer), messageDelay: 0);
                    Assert.That(states, Is.EqualTo(before));
                }
            );
    }
}
