/*
 * Tests which points count as inside the play area, for single regions, for the regions opened
 * together and for the deprecated components of older arenas. Scenes are written as sheets, read
 * by TestSheets and loaded by name while the transport is configured as a server. That
 * configuration is static, so it must be set before the scene loads and is reset after each test.
 */
using System.Numerics;
using Game;

namespace Tests.OfModes;

public class PlayAreaTests : EngineTest
{
    /// <summary>Four regions in a row, 10 units wide. The first is open at the top like a U, drawn counter-clockwise.</summary>
    private const string yard = """
        scene Yard
          Area
            + PlayArea              playerCountSettings=[{players=10  controlPoints=2}]
          First
            + PlayAreaControlPoint  attachedControlPoints=[Second]  path={points=[(0, 0) (10, 0) (10, 10) (7, 10) (7, 3) (3, 3) (3, 10) (0, 10)]  loop=true}
          Second                    position=(10, 0)
            + PlayAreaControlPoint  attachedControlPoints=[First Third]  path={points=[(0, 0) (0, 10) (10, 10) (10, 0)]  loop=true}
          Third                     position=(20, 0)
            + PlayAreaControlPoint  attachedControlPoints=[Second Fourth]  path={points=[(0, 0) (0, 10) (10, 10) (10, 0)]  loop=true}
          Fourth                    position=(30, 0)
            + PlayAreaControlPoint  attachedControlPoints=[Third]  path={points=[(0, 0) (0, 10) (10, 10) (10, 0)]  loop=true}
        """;

    /// <summary>
    /// The configuration outlives the test, and without the reset the next one would start as a
    /// server.
    /// </summary>
    [TearDown]
    public void LeaveTheMatch() => NetworkTransportManager.configuration = default;

    /// <summary>
    /// Port 0 lets the system choose a free port, so that test runs do not collide. The frame at
    /// the end lets the components start before anything is asked of them.
    /// </summary>
    private static void Open()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        TestSheets.ReadCorrect(yard);
        Scenes.Load("Yard");
        RunFrames();
    }

    /// <summary>
    /// The notch of the U spans x from 3 to 7 above y = 3. So (1, 9) lies in the left arm and (8,
    /// 8) in the right one, while (5, 5) is within the bounds but outside the outline. The point
    /// (4, 4) is 1 away from both the edge x = 3 and the edge y = 3, a tie for anything that goes
    /// by the nearest edge.
    /// </summary>
    [TestCase(1, 1, true)]
    [TestCase(1, 9, true)]
    [TestCase(-1, -1, false)]
    [TestCase(5, 5, false)]
    [TestCase(4, 4, false, TestName = "As far from one side of the notch as from its bottom")]
    [TestCase(8, 8, true)]
    public void ARegionContainsWhatLiesWithinItsOutline(float x, float y, bool expected)
    {
        Open();
        var regions = new List<PlayAreaControlPoint>();
        Scenes.FindAll(regions);
        Assert.That(regions.First(static region => region.sceneObject.name == "First").ContainsPoint(new(x, y)), Is.EqualTo(expected));
    }

    [Test]
    public void FewPlayersHaveTwoAdjoiningRegions()
    {
        Open();
        // Probes (1, 1), (11, 1), (21, 1) and (31, 1), one point in each region. The first is
        // inside the U too, as it lies below the notch.
        bool[] open = [.. Enumerable.Range(0, 4).Select(static region => PlayArea.ContainsPoint(new Vector2(region * 10 + 1, 1)))];
        Assert.That(open.Count(static isOpen => isOpen), Is.EqualTo(2));
        // With exactly two open, a gap of 1 between the first and the last means that they are
        // neighbours.
        Assert.That(Array.LastIndexOf(open, true) - Array.IndexOf(open, true), Is.EqualTo(1));
    }

    /// <summary>Old arenas may contain both. Nobody plays here, so the first shape applies.</summary>
    [Test]
    public void DeprecatedControlPointsHideAndDeprecatedPlayAreasStillAnswer()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        TestSheets.ReadCorrect(
            """
            scene OldYard
              Point
                + PolygonCollider             path=[(0, 0) (0, 10) (10, 10) (10, 0)]
                + Deprecated.ControlPoint
              Area
                + Deprecated.PlayArea         variants=[Only]
                Only
                  + PlayAreaVariant           shapes=[Small Large]
                  Small
                    + PlayAreaShape           maxPlayers=5  path={points=[(0, 0) (0, 10) (10, 10) (10, 0)]  loop=true}
                  Large
                    + PlayAreaShape           maxPlayers=9  path={points=[(0, 0) (0, 20) (20, 20) (20, 0)]  loop=true}
            """
        );
        Scenes.Load("OldYard");
        RunFrames(2);
        var points = new List<Game.Deprecated.ControlPoint>();
        // The point is expected to have switched itself off, so a search for active ones alone
        // would not find it.
        Scenes.FindAll(points, inactive: true);
        Assert.That(points.Single().sceneObject.activeSelf, Is.False);
        Assert.That(Game.Deprecated.PlayArea.ContainsPoint(new(5, 5)));
        // The point (15, 15) lies only in the large shape, so a yes here would mean that the wrong
        // shape applies.
        Assert.That(Game.Deprecated.PlayArea.ContainsPoint(new(15, 15)), Is.False);
    }
}
