/*
 * Draws floors into a LevelGeometry as closed lists of grid points, then checks the sectors,
 * edges, walls and materials that follow. NUnit calls BeginWithAnEmptyPlan before each test, and
 * _plan holds the geometry that the test edits. New sectors join the end of the list, so tests
 * address them by the order of drawing. Shapes and corners are given in grid units, while lookups
 * with a Vector2 take world units of 32 grid units. FloorPlanCheck looks over the whole plan, and
 * the numbers expected beside it follow from the drawn boxes.
 */
using System.Numerics;
using Clipper2Lib;
using Game;

namespace Tests.Level;

public sealed class FloorPlanTests : EngineTest
{
    private LevelGeometry _plan = null!;

    [SetUp]
    public void BeginWithAnEmptyPlan() => _plan = LevelGeometry.GetLevelGeometryInScene();

    [Test]
    public void AThousandRandomPlansStayValidAndKeepTheirArea()
    {
        // Corners lie up to 0.8 * 640 = 512 from a middle that may itself be near the rim, so
        // polygons can run past the base box and cover empty space too.
        const int reach = 640;
        for (uint seed = 0; seed < 1000; seed++)
        {
            // One generator draws both the shapes and the heights, so the seed in a failure
            // message brings back the whole plan.
            var random = new RandomGenerator(seed);
            List<List<IntVector2>> polygons = [Box(-reach, -reach, reach, reach)];
            // A rejected polygon is not counted, so a plan has the base box and six valid ones.
            // The pattern "is var" matches anything and just names the result.
            while (polygons.Count < 7)
                if (MakePolygon(random, reach) is var polygon && IntPolygon2D.IsValid(polygon))
                    polygons.Add(polygon);
            // The plan gets a copy, because ToContour may reverse the list itself later.
            foreach (var polygon in polygons)
                _plan.AddShape([.. polygon]);
            foreach (var sector in _plan.sectors)
                sector.floorHeight = random.Range(1, 4) * 32;

            Assert.That(FloorPlanCheck.FindFaults(_plan), Is.Empty, $"Seed {seed}");
            // Sector outlines run clockwise, for which Clipper.Area is negative, hence the minus
            // sign in the comparison.
            var contours = new List<Path64>();
            foreach (var sector in _plan.sectors)
                sector.AddShapeIntPointsToList(contours);
            // The polygons overlap, so adding up their own areas would give too much.
            double covered = ClipperExtensions.GetCoveredArea(polygons.Select(ToContour));
            // Borders bend by half a grid unit at most.
            Assert.That(-contours.Sum(Clipper.Area), Is.EqualTo(covered).Within(0.0005 * covered), $"Seed {seed}");

            Frame.Reset();
            BeginWithAnEmptyPlan();
        }
    }

    [Test]
    public void AFloorOverTwoOthersAndEmptySpaceAddsThreeSectors()
    {
        AddBoxes((0, 0, 64, 64), (64, 0, 128, 64));
        _plan.sectors[1].floorHeight = 32;
        // The box spans 32 to 96 both ways. Below y = 64 it cuts a piece out of either floor,
        // which keep the heights 0 and 32, and what lies above becomes the fifth sector.
        _plan.AddShape(Box(32, 32, 96, 96));
        Assert.That(
            _plan.sectors.Select(sector => sector.floorHeight),
            Is.EqualTo(new[] { 0, 32, 0, 32, 32 }),
            "the last one takes after a neighbour"
        );
        Assert.That(FindFaultsBesideTheRim(), Is.Empty);
    }

    [Test]
    public void AFloorDrawnOverAHoleFillsIt()
    {
        AddBoxes((0, 0, 300, 300));
        _plan.AddShape(Box(100, 100, 200, 200));
        // 4.5 world units are grid point 144, inside the middle box. Deleting that sector leaves a
        // hole in the one around it.
        _plan.DeleteSector(_plan.GetSector(new Vector2(4.5f)), registerUndo: false);
        // Three sectors result: the outer ring, the ring between the new box and the hole, and the
        // former hole.
        _plan.AddShape(Box(50, 50, 250, 250));
        Assert.That((_plan.sectors.Count, _plan.GetSector(new Vector2(4.5f))?.floorHeight), Is.EqualTo((3, 0)));
        Assert.That(FindFaultsBesideTheRim(), Is.Empty);
    }

    [Test]
    public void OnlyAdjoiningSectorsMerge()
    {
        AddBoxes((0, 0, 64, 64), (64, 0, 128, 64), (128, 0, 192, 64), (192, 64, 256, 128));
        // Sector 2 comes first although it does not touch sector 0 until sector 1 has been merged,
        // so one pass through the list in order would not be enough.
        List<LevelSector> others = [_plan.sectors[2], _plan.sectors[1], _plan.sectors[3]]; // the last one only touches a corner
        _plan.MergeSectors(_plan.sectors[0], others, registerUndo: true);
        // The corner sector stays in the list. The merged strip keeps the corners at x = 64 and
        // 128 on both long sides, which makes 8 edges, and the sector left over moves from index 3
        // to 1.
        Assert.That(
            (others.Count, _plan.sectors.Count, _plan.sectors[0].shape!.edges, _plan.sectors[1].sceneSector!.sceneObject.name),
            Is.EqualTo((1, 2, 8, "Sector_1"))
        );
        Assert.That(FindFaultsBesideTheRim(), Is.Empty);
        var baked = new List<SceneLevelSector>();
        Scenes.FindAll(baked);
        Assert.That(baked, Has.Count.EqualTo(2), "nobody drives on what is gone");
    }

    [Test]
    public void TheLowerSectorOfAStepOwnsTheWall()
    {
        AddBoxes((0, 0, 64, 64), (64, 0, 128, 64));
        _plan.sectors[1].floorHeight = 64;
        // Child 0 is the floor and the walls follow it. Up is negative Z, so a floor at 64 puts
        // the wall at z = -2, and the middle of the border, (64, 32), becomes (2, 1).
        var wall = _plan.sectors[0].sceneSector!.transform.GetChild(1);
        Assert.That(
            (wall.sceneObject.name, wall.position, wall.sceneObject.layer),
            Is.EqualTo(("Wall_0", new Vector3(2, 1, -2), Layers.wall))
        );
        Assert.That(wall.GetComponent<MeshRenderer>()!.mesh!.normals, Has.All.EqualTo(-Vector3.UnitX));
        Assert.That(_plan.sectors[1].sceneSector!.transform.childCount, Is.EqualTo(1), "the floor alone");
        // Sector 1 is now the lower one, so the wall has to pass over to it.
        _plan.sectors[0].floorHeight = 96;
        RunFrames();
        Assert.That(
            (_plan.sectors[0].sceneSector!.transform.childCount, _plan.sectors[1].sceneSector!.transform.childCount),
            Is.EqualTo((1, 2))
        );
    }

    [Test]
    public void MaterialsStayInPlaceWhenFloorsAreAdded()
    {
        Material plain = new(),
            red = new(),
            blue = new();
        _plan.defaultWallMaterial = plain;
        AddBoxes((0, 0, 256, 64), (64, 64, 96, 96), (160, 64, 192, 96));
        _plan.sectors[1].floorHeight = _plan.sectors[2].floorHeight = 32;
        // Fetched once and used to the end, so edits must bake into this object and not replace
        // it.
        var low = _plan.sectors[0].sceneSector!;
        low.SetWallMaterial(red, overwrite: true);
        // This floor lies level with its neighbour, so no third wall arises. Null stands for an
        // index without a wall.
        _plan.AddShape(Box(0, -64, 256, 0));
        Assert.That((low.GetWallMaterial(0), low.GetWallMaterial(1), low.GetWallMaterial(2)), Is.EqualTo((red, red, (Material?)null)));
        _plan.AddShape(Box(0, 64, 32, 96));
        _plan.sectors[^1].floorHeight = 32;
        // The place of the new wall in the order is left open, so walls are counted by material.
        Assert.That(Enumerable.Range(0, 3).Count(wall => low.GetWallMaterial(wall) == plain), Is.EqualTo(1), "the new one");
        low.SetWallMaterial(blue, overwrite: true);
        _plan.sectors[^1].Delete();
        Assert.That((low.GetWallMaterial(0), low.GetWallMaterial(1), low.GetWallMaterial(2)), Is.EqualTo((blue, blue, (Material?)null)));
        low.SetFloorMaterial(blue, overwrite: true);
        _plan.AddShape(Box(0, 0, 32, 32));
        Assert.That(_plan.sectors[^1].sceneSector!.GetFloorMaterial(), Is.EqualTo(blue), "cut out of it");
    }

    /// <summary>Materials are set on baked objects, and every edit bakes again.</summary>
    [Test]
    public void WallMaterialsSurviveEveryEdit()
    {
        _plan.defaultWallMaterial = new();
        AddBoxes((0, 0, 128, 64), (128, 0, 192, 64));
        _plan.sectors[1].floorHeight = 32;
        var low = _plan.sectors[0].sceneSector!;
        Action[] edits =
        [
            () => _plan.AddShape(Box(96, 16, 128, 32)), // leaves a wall on either side
            () => _plan.GetNearestEdge(new(4, 1.75f), 0.5f, out _)!.Split(),
            () => _plan.GetVertex(new IntVector2(0, 0))!.point = new(-32, 0),
            () => _plan.sectors[1].floorHeight = 64,
        ];
        Material paint = null!;
        foreach (var edit in edits)
        {
            // A new material for each edit shows that the walls carry over what was set just
            // before, not something older.
            low.SetWallMaterial(paint = new(), overwrite: true);
            edit();
            // Leaving out the floor gives childCount - 1 walls. Is.Not.Empty keeps a sector
            // without walls from passing.
            Assert.That(Enumerable.Range(0, low.transform.childCount - 1).Select(low.GetWallMaterial), Is.Not.Empty.And.All.EqualTo(paint));
        }
        _plan.sectors[0].floorHeight = 96;
        Assert.That(_plan.sectors[1].sceneSector!.GetWallMaterial(0), Is.EqualTo(paint), "now the other side bears the wall");
    }

    [Test]
    public void EditingASharedBorderChangesBothSectors()
    {
        AddBoxes((0, 0, 64, 64), (64, 0, 128, 64));
        var border = _plan.GetNearestEdge(new(2, 1), 0.5f, out _)!;
        // The split puts a corner at (64, 32) into both sectors. Either has its own directed edges
        // along the border, so two edges lead and two follow.
        border.Split();
        var middle = _plan.GetVertex(new IntVector2(64, 32))!;
        Assert.That((middle.leadingEdges, middle.followingEdges, middle.isHub), Is.EqualTo((2, 2, false)));

        middle.point = new(64, 64);
        Assert.That(middle.point, Is.EqualTo(new IntVector2(64, 32)), "another corner stands there");
        middle.point = new(80, 32);
        // World x 2.25 is grid 72, which belonged to sector 1 until the border was bent to 80.
        Assert.That(_plan.GetSector(new Vector2(2.25f, 1))!.index, Is.Zero);
        Assert.That(FindFaultsBesideTheRim(), Is.Empty);

        middle.Delete();
        _plan.GetVertex(new IntVector2(64, 64))!.Delete();
        Assert.That(
            _plan.sectors.Select(sector => sector.shape!.edges),
            Is.EqualTo(new[] { 4, 4 }),
            "three edges meet in the upper corner, which stays"
        );
        Assert.That(FindFaultsBesideTheRim(), Is.Empty);
    }

    [TestCase(0)]
    [TestCase(1)]
    public void TheWallRemainsWhenACornerIsDissolved(int lowSector)
    {
        _plan.defaultWallMaterial = new();
        AddBoxes((0, 0, 64, 64), (64, 0, 128, 64));
        // The border has an edge for either sector, so both sides are tried as the lower one.
        _plan.sectors[1 - lowSector].floorHeight = 32;
        _plan.GetNearestEdge(new(2, 1), 0.5f, out _)!.Split();
        _plan.GetVertex(new IntVector2(64, 32))!.Delete();
        Assert.That(_plan.sectors[lowSector].sceneSector!.GetWallMaterial(0), Is.Not.Null);
    }

    [Test]
    public void AHoleIsFoundAndFilled()
    {
        AddBoxes((0, 0, 300, 300), (100, 100, 200, 200));
        _plan.DeleteSector(_plan.GetSector(new Vector2(4.5f)), registerUndo: false);
        var hole = _plan.GetHole(new(4.5f), out var sector);
        Assert.That(_plan.GetHole(new(1), out _), Is.Null);
        sector!.DeleteHole(hole!);
        Assert.That((_plan.GetSector(new Vector2(4.5f)), _plan.vertices.Count), Is.EqualTo((sector, 4)));
    }

    [Test]
    public void ACopiedPlanKeepsItsEdgesAndMeshes()
    {
        AddBoxes((0, 0, 64, 64), (64, 0, 128, 64));
        var copy = SceneObject.Copy(_plan);
        // Upwards along x = 64 is clockwise for sector 1, so the reverse edge is that of sector 0.
        // SameAs shows that the copy's edges lead to its own sectors.
        Assert.That(copy.GetEdge(new IntVector2(64, 0), new IntVector2(64, 64))?.reverse?.sector, Is.SameAs(copy.sectors[0]));
        var floor = copy.sectors[0].sceneSector!.transform.GetChild(0).GetComponent<MeshRenderer>()!;
        var mesh = floor.mesh;
        copy.RefreshSceneSectors(force: false);
        Assert.That(floor.mesh, Is.SameAs(mesh), "up to date");
    }

    private void AddBoxes(params (int xMin, int yMin, int xMax, int yMax)[] boxes)
    {
        foreach (var (xMin, yMin, xMax, yMax) in boxes)
            _plan.AddShape(Box(xMin, yMin, xMax, yMax));
    }

    /// <summary>
    /// Goes by the word in the text of a fault, so it depends on how FloorPlanCheck phrases its
    /// messages.
    /// </summary>
    private List<string> FindFaultsBesideTheRim() => FloorPlanCheck.FindFaults(_plan).FindAll(fault => !fault.Contains("rim"));

    /// <summary>
    /// Clockwise with Y upwards, and closed by repeating the first point, as IntPolygon2D.IsValid
    /// demands.
    /// </summary>
    private static List<IntVector2> Box(int xMin, int yMin, int xMax, int yMax) =>
        [new(xMin, yMin), new(xMin, yMax), new(xMax, yMax), new(xMax, yMin), new(xMin, yMin)];

    private static Path64 ToContour(List<IntVector2> polygon)
    {
        // Turns the caller's list in place and leaves a clockwise one alone. The repeated last
        // point adds nothing to the area.
        IntPolygon2D.CorrectWindingOrder(polygon);
        return new(polygon.Select(point => (Point64)point));
    }

    /// <summary>A random polygon with three to eight corners.</summary>
    private static List<IntVector2> MakePolygon(RandomGenerator random, int reach)
    {
        IntVector2 middle = new(random.Range(-reach, reach), random.Range(-reach, reach));
        int corners = random.Range(3, 9);
        var points = new List<IntVector2>();
        for (int i = 0; i < corners; i++)
        {
            // A corner stays within the first 0.9 of its own slice of the circle, so the angles
            // rise and keep a gap. With 4 corners, the second falls between 90 and 171 degrees.
            var (sine, cosine) = MathF.SinCos((i + random.Range(0, 0.9f)) * MathF.Tau / corners);
            points.Add(middle + new IntVector2(new Vector2(cosine, sine) * random.Range(0.2f, 0.8f) * reach));
        }
        return [.. points, points[0]];
    }
}
