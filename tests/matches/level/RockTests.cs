/*
 * Builds a Rock from a small sheet and checks the mesh and the collider that Refresh makes from
 * its outline, seed and cracks. A test loads the rock, changes a setting and must call Refresh
 * before it reads a result. FindFault then returns null for a closed rock or a text that tells
 * what is wrong.
 */
using System.Numerics;
using Game;

namespace Tests.Level;

public sealed class RockTests : EngineTest
{
    // An outline of 3 by 3 units, half as wide at the top.
    private const string sheet = """
        template Stone
          + Rock  height=2  randomSeed=7  topConfiguration={scale=0.5 perimeterPointHeightRange=(-0.1, 0.3)}
              subdivisions=[{perimeterPointIndentRange=(-0.15, 0.15)}]
              crackWidth=(0.3, 0.6)  crackHeightPercentage=(0.3, 0.8)  crackDepth=(0.3, 0.7)  crackDensity=1
              path={loop=true pointSize=0.1 points=[(-1.5, 0.5) (-0.5, 1.5) (0.5, 1.5) (1.5, 0.5) (1.5, -0.5) (0.5, -1.5) (-0.5, -1.5) (-1.5, -0.5)]}
          + PolygonCollider
          + MeshRenderer
        """;

    [Test]
    public void TheSameSeedGivesTheSameRockAndLeavesOtherRandomNumbersAlone()
    {
        var rock = LoadRock();
        ulong state = Random.state;
        rock.Refresh();
        // Kept while the rock is built twice more. The last comparison can hold just because
        // Refresh leaves this mesh as it was.
        var first = rock.GetComponent<MeshRenderer>()!.mesh!;
        rock.Refresh();
        Assert.That(rock.GetComponent<MeshRenderer>()!.mesh!.vertices, Is.EqualTo(first.vertices));
        Assert.That(Random.state, Is.EqualTo(state));
        Assert.That(rock.FindFault(), Is.Null);

        rock.randomSeed++;
        rock.Refresh();
        Assert.That(rock.GetComponent<MeshRenderer>()!.mesh!.vertices, Is.Not.EqualTo(first.vertices));
    }

    [TestCase(1000), TestCase(32)]
    public void PlacesComeBackFromClippingAsTheyWere(float ratio)
    {
        // Both coordinates become whole numbers at either ratio, 1500 and -250 or 48 and -8, so
        // rounding loses nothing and the comparison can be exact.
        Vector2 place = new(1.5f, -0.25f);
        Assert.That(RockClipping.IntVector2ToVector2(RockClipping.Vector2ToIntVector2(place, ratio), ratio), Is.EqualTo(place));
        Assert.That(RockClipping.IntPointToVector2(RockClipping.Vector2ToIntPoint(place, ratio), ratio), Is.EqualTo(place));
    }

    [Test]
    public void MostSeedsGiveAClosedRockAndTheOthersAreNamed()
    {
        var rock = LoadRock();
        int faults = 0;
        // The rock's own seed is the loop counter, so one rock is rebuilt a hundred times.
        for (rock.randomSeed = 0; rock.randomSeed < 100; rock.randomSeed++)
        {
            rock.Refresh();
            if (rock.FindFault() is not null)
                faults++;
        }
        // The lower bound matters too: without a single fault, nothing would show that FindFault
        // notices one.
        Assert.That(faults, Is.InRange(1, 20));
    }

    [Test]
    public void CracksThatCutTheRockToPiecesAreAFault()
    {
        var rock = LoadRock();
        // Deeper than the outline is wide, which is 3. The 7 expected in the message is the seed
        // from the sheet.
        rock.crackDepth = new(4, 4);
        rock.Refresh();
        Assert.That(rock.FindFault(), Does.Contain("gap").And.Contain("7"));
    }

    /// <summary>
    /// The outline shrinks evenly to half its size at height 2, so height 1 gives 1.5 * 0.75 =
    /// 1.125, and 5 is treated as the top. Indents and cracks do not show in the collider.
    /// </summary>
    [TestCase(0, 1.5f), TestCase(1, 1.125f), TestCase(5, 0.75f)]
    public void TheColliderIsTheOutlineAtItsHeight(float height, float halfWidth)
    {
        var rock = LoadRock();
        rock.collisionHeight = height;
        rock.Refresh();
        Assert.That(rock.GetComponent<PolygonCollider>()!.path.Max(static corner => corner.X), Is.EqualTo(halfWidth).Within(0.001));
    }

    [Test]
    public void AnOutlineMayRunEitherWay()
    {
        var rock = LoadRock();
        rock.Refresh();
        var clockwise = rock.GetComponent<PolygonCollider>()!.path;
        // The same corners in reverse. The text to replace must match the path in the sheet
        // exactly, since Replace changes nothing when it finds nothing.
        var other = TestSheets
            .ReadCorrect(
                sheet.Replace(
                    "(-1.5, 0.5) (-0.5, 1.5) (0.5, 1.5) (1.5, 0.5) (1.5, -0.5) (0.5, -1.5) (-0.5, -1.5) (-1.5, -0.5)",
                    "(-1.5, -0.5) (-0.5, -1.5) (0.5, -1.5) (1.5, -0.5) (1.5, 0.5) (0.5, 1.5) (-0.5, 1.5) (-1.5, 0.5)",
                    StringComparison.Ordinal
                )
            )
            .Load<Rock>("Stone")!;
        other.Refresh();
        // Equal point by point, so the starting corner has to agree as well as the direction.
        Assert.That(other.GetComponent<PolygonCollider>()!.path, Is.EqualTo(clockwise));
        Assert.That(other.FindFault(), Is.Null);
    }

    private static Rock LoadRock() => TestSheets.ReadCorrect(sheet).Load<Rock>("Stone")!;
}
