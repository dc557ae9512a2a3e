/*
 * Tests the bake that turns a recipe into an arena, and the map that ships. The bake tests append
 * steps or objects to one small sheet, run it through Bake or BakeFiles, and look at the faults,
 * the plan, the shade or the written files. The map tests load Map_02 and measure it with physics
 * queries: room at spawn points, distances between NPC tanks, sectors and ways through the arena.
 * They share the layer masks and the helpers for corners and radii, and PutEverythingInPlace
 * closes whatever can be open before ways or areas are checked.
 */
using System.Numerics;
using App;
using Game;

namespace Tests.Level;

public sealed class ArenaBakeTests : EngineTest
{
    /// <summary>
    /// Has to stay above _everythingSolid, which is built from it: static fields are initialised in
    /// the order in which they are written.
    /// </summary>
    private static readonly int _obstacles = Layers.Mask(Layers.pit, Layers.wall, Layers.block, Layers.lowBlock);

    // A floor of 8 by 8 units with a rim of 2. Tests append further steps and objects.
    private const string sheet = """
        asset Ground : FloorKind
        asset Rim : FloorKind  height=2
        asset Guard : Layer  number=22
        asset Paint : Material  color=#ff8800

        template SmallRecipe
          + ArenaRecipe  arena=Small  raisedGuard=Guard  sunkenGuard=Guard  defaultFloorMaterial=Paint  litArea=(-6, -6, 12, 12)
          Steps
            + AddFloor rim     kind=Rim     points=[(-6, -6) (-6, 6) (6, 6) (6, -6)]
            + AddFloor ground  kind=Ground  points=[(-4, -4) (-4, 4) (4, 4) (4, -4)]
        """;

    // Rocks get their mesh and collider from the bake, wherever they are written.
    private const string rocks = """

          Rock : Stone  position=(-2, -2)
          Pile : Stones
        template Stone
          + Rock  path={loop=true pointSize=0.1 points=[(-1, -1) (-1, 1) (1, 1) (1, -1)]}
          + PolygonCollider
          + MeshRenderer
        template Stones
          Rock : Stone  position=(2, -2)
        """;

    /// <summary>
    /// The fault must be among those reported; others may come with it. The rim ends at x = 6, so
    /// the pier from 3 to 8 runs 2 units into empty space, and (9, 1) has no floor. The corner at
    /// (-4, 4) is one of the ground's own.
    /// </summary>
    [TestCase("+ AddFloor knot  points=[(0, 0) (2, 2) (2, 0) (0, 2)]", "\"knot\": the polygon at (0, 0) crosses")]
    [TestCase("+ AddFloor thin  points=[(0, 0) (2, 2) (0, 0.001)]", "\"thin\": the polygon at (0, 0) crosses")]
    [TestCase("+ AddFloor pier  kind=Ground  points=[(3, 0) (3, 1) (8, 1) (8, 0)]", "At (8, 0): the floor ends at empty space")]
    [TestCase("+ FillHole  at=(1, 1)", "no hole at (1, 1)")]
    [TestCase("+ RaiseFloor  at=(9, 1)  height=1", "no floor at (9, 1)")]
    [TestCase("+ MergeFloors  at=(0, 0)  with=[(0, 9)]", "no floor at (0, 9)")]
    [TestCase("+ MoveCorner  near=(4, 4)  to=(-4, 4)", "another corner stands at (-4, 4)")]
    [TestCase("+ MoveCorner  near=(4, 4)  to=(100000000, 4)", "the corner at (100000000, 4) is farther than 1000 units")]
    [TestCase("+ DissolveCorner  near=(0, 0)", "no corner near (0, 0)")]
    [TestCase("+ SplitBorder  near=(0, 0)", "no border near (0, 0)")]
    public void AFaultyStepIsReportedWithItsPosition(string step, string fault) =>
        Assert.That(Bake(sheet + "\n    " + step).faults, Has.Some.Contains(fault));

    [Test]
    public void AFloorWithoutAKindSplitsFloorsAndKeepsTheirHeight()
    {
        // Indentation decides where appended text belongs: four spaces make a further step, two
        // spaces an object beside Steps.
        var plan = Bake(sheet + "\n    + AddFloor cut  points=[(3, 0) (3, 1) (5, 1) (5, 0)]").plan;
        // The cut runs from x = 3 to 5 across the edge at 4, so it splits both floors: 2 + 2
        // sectors. The part on the ground stays at 0 and the part on the rim at 64, which is its
        // height of 2 at 32 steps a unit.
        Assert.That(
            (
                plan.GetSector(new Vector2(3.5f, 0.5f))!.floorHeight,
                plan.GetSector(new Vector2(4.5f, 0.5f))!.floorHeight,
                plan.sectors.Count
            ),
            Is.EqualTo((0, 64, 4))
        );
    }

    [Test]
    public void ABorderThatCrossesItselfIsAFault()
    {
        // The corner goes from the upper right to beyond the lower left of the ground, so the
        // borders that follow it cut across the others.
        Assert.That(
            Bake(sheet + "\n    + MoveCorner  near=(4, 4)  to=(-5, -5)").faults,
            Has.Some.Contains("At (4, -4): a floor with gaps")
        );
        ExpectError("Floor Has Gaps In Sector: 1");
    }

    [TestCase("arena=Small", "arena=\"\"", "\"\" is no name for an arena")]
    [TestCase("arena=Small", "arena=\"../Small\"", "\"../Small\" is no name for an arena")]
    [TestCase("arena=Small", "arena=Menu", "another scene has this name")]
    [TestCase("raisedGuard=Guard", "", "raisedGuard and sunkenGuard need a layer")]
    [TestCase("(-6, -6, 12, 12)", "(-6, -6, 12, -12)", "litArea has no size")]
    [TestCase("  Steps\n", "  Steps\n    + PrintedStencil  at=(1, 2)\n", "At (1, 2): a PrintedStencil without a stencil")]
    [TestCase("  Steps\n", "  Post  position=(1, 2)\n  Post  position=(3, 2)\n  Steps\n", "At (3, 2): a second object named \"Post\"")]
    [TestCase(
        "  Steps\n",
        "  Steps\n    Post  position=(1, 2)\n      + SpawnPoint\n",
        "At (1, 2): \"Post\" stands among the steps of \"Steps\""
    )]
    public void ABrokenRecipeIsRefusedBeforeTheBake(string right, string wrong, string fault)
    {
        // Each case swaps one piece of the correct sheet for a broken one. The pieces with "\n"
        // match as long as this source has plain line feeds, since a raw string takes over the
        // line ends of its file.
        var content = TestSheets.ReadCorrect(sheet.Replace(right, wrong));
        // No bake is run. "Menu" stands for the scene names already taken, and the list must hold
        // this fault alone.
        Assert.That(RecipeCheck.FindFaults(content.Load<ArenaRecipe>("SmallRecipe")!, ["Menu"]), Is.EqualTo(new[] { fault }));
    }

    /// <summary>
    /// The rim spans 4 to 6 on both axes, so (5, 5) is on it, at a height of 2.
    /// </summary>
    [TestCase("(5, 5)", TestName = "On the rim")]
    [TestCase("(50, 5)", TestName = "Off the board")]
    public void ASpawnPointWhereNoTankCanStandIsAFault(string place) =>
        Assert.That(
            Bake($"{sheet}\n  Start  position={place}\n    + SpawnPoint").faults,
            Has.Some.EqualTo($"At {place}: no tank can stand on \"Start\"")
        );

    /// <summary>
    /// Equal names at the same place are reported together, with their number.
    /// </summary>
    [Test]
    public void DuplicateObjectsAreAFault() =>
        Assert.That(
            Bake(sheet + "\n  Gate  position=(1, 2)\n    + SpawnPoint\n  Gate  position=(1, 2)\n    + SpawnPoint").faults,
            Has.Some.EqualTo("At (1, 2): 2 of SpawnPoint named \"Gate\"")
        );

    /// <summary>
    /// The first wire names a method but no object. The second finds its object, but the component
    /// has no such method.
    /// </summary>
    [TestCase("method=Activate", "a wire without an object")]
    [TestCase("triggerableObject=Belt/ConveyorBelt method=Open", "a wire to \"Open\", which ConveyorBelt lacks")]
    public void AWireThatLeadsNowhereIsAFault(string wire, string fault) =>
        Assert.That(
            Bake(
                sheet
                    + "\n  Belt\n    + ConveyorBelt\n    + BoxCollider\n  Plate  position=(1, 2)\n    + BoxCollider"
                    + "\n    + PressureSwitch  switchOnListeners=[{"
                    + wire
                    + "}]"
            ).faults,
            Has.Some.EqualTo("At (1, 2): \"Plate\" has " + fault)
        );

    [Test]
    public void EveryBakeStepWorks()
    {
        // The steps depend on their order. A floor is put in the middle, deleted and filled again;
        // a strip is cut out, painted and merged back. Then the border gets a new corner at (4,
        // -2), which is pulled out to x = 5. The empty first line separates these steps from the
        // end of the sheet.
        var bake = Bake(
            sheet
                + """

                    + AddFloor       kind=Rim  points=[(-1, -1) (-1, 1) (1, 1) (1, -1)]
                    + DeleteFloors   at=[(0, 0)]
                    + FillHole       at=(0, 0)
                    + AddFloor       points=[(-4, 0) (-4, 2) (4, 2) (4, 0)]
                    + PaintFloor     at=(0, 1)  floor=Paint
                    + MergeFloors    at=(0, 1)  with=[(0, 3) (0, -1)]
                    + SplitBorder    near=(4, -2)
                    + MoveCorner     near=(4, -2)  to=(5, -2)
                    + DissolveCorner near=(-4, 0)
                    + AmbientOcclusion spacing=1
                """
        );
        Assert.That(bake.faults, Is.Empty);
        // The merge has undone every cut, so the rim and the ground are left.
        Assert.That(bake.plan.sectors.Count, Is.EqualTo(2));
        // This place was on the rim until the corner moved from x = 4 to 5; now it is on the
        // ground, at height 0.
        Assert.That(bake.plan.GetSector(new Vector2(4.4f, -2))!.floorHeight, Is.Zero);
        var floor = bake.plan.GetSector(new Vector2(0))!.sceneSector!.transform.GetChild(0);
        // Ambient occlusion with a spacing of 1 needs many vertices inside the floor, and some of
        // them must differ from plain grey.
        Assert.That(
            floor.GetComponent<MeshRenderer>()!.mesh!.colors,
            Has.Length.GreaterThan(50).And.Some.Not.EqualTo(new Color32(128, 128, 128))
        );
        // The collider must not take over those extra vertices.
        Assert.That(floor.GetComponent<PolygonCollider>()!.path, Has.Length.LessThan(12), "the plain outline");
    }

    [Test]
    public void TheArenaInTheDocsCanBeBaked()
    {
        var guide = File.ReadAllText(Path.Combine(ContentFolder.path, "../docs/arenas.md"));
        // What follows each opening fence, up to the next fence, is one example. The first holds
        // the recipe, and the first that mentions GardenRock adds the rocks it uses.
        var examples = guide.Split("```sheet\n").Skip(1).Select(static part => part.Split("```")[0]).ToList();
        var example = examples[0] + examples.Find(static part => part.Contains("GardenRock"));
        string[] sheets =
        [
            "layers.sheet",
            "materials/board.sheet",
            "arenas/FloorKinds.sheet",
            "arenas/SpawnPoint.sheet",
            "arenas/Rocks.sheet",
            "arenas/Ponds.sheet",
        ];
        // The example refers to layers, materials and templates of the game, so the shipped sheets
        // are read together with it.
        var content = TestSheets.ReadCorrect([example, .. sheets.Select(file => File.ReadAllText(Path.Combine(ContentFolder.path, file)))]);
        Assert.That(new ArenaBake(content.Load<ArenaRecipe>("YardRecipe")!).faults, Is.Empty);
    }

    [Test]
    public void ABakeIsDeterministicAndItsPlanCanBeReloaded()
    {
        var folder = Directory.CreateTempSubdirectory("arena").FullName;
        try
        {
            // The rocks come last because they begin new templates: anything appended after them
            // would belong to the last template and not to the recipe.
            File.WriteAllText(
                Path.Combine(folder, "small.sheet"),
                sheet + "\n    + PrintedWord  text=A\n  Post  position=(1, 2)  // stays as it is written\n    + CircleCollider" + rocks
            );
            var first = BakeFiles(folder);
            Assert.That(first.Keys, Is.SupersetOf(new[] { "Small.sheet", "SmallPlan.sheet", "Small.png", "Small.pixels" }));
            // The second bake starts with the results of the first already in the folder, and must
            // still write the same bytes.
            Assert.That(BakeFiles(folder), Is.EqualTo(first));

            // The folder is opened again, so the plan and the scene checked below come from the
            // written files and not from the bake in memory.
            Assert.That(Resources.Open(folder, typeof(ArenaRecipe).Assembly), Is.Empty);
            BakedArena.OpenPlan("SmallPlan");
            var plan = LevelGeometry.GetLevelGeometryInScene();
            plan.RefreshSceneSectors(force: false);
            Assert.That(FloorPlanCheck.FindFaults(plan), Is.Empty);

            Scenes.Load("Small");
            RunFrames();
            var found = new Collider[4];
            // A mask of -1 takes in all layers. The counts show that the post kept its collider
            // and that both rocks got theirs, also the one nested in a template.
            Assert.That(Physics.OverlapPoint(new(1, 2), -1, found), Is.EqualTo(2), "the floor and the post");
            Assert.That(Physics.OverlapPoint(new(-2, -2), -1, found), Is.EqualTo(2), "the floor and a rock");
            Assert.That(Physics.OverlapPoint(new(2, -2), -1, found), Is.EqualTo(2), "the floor and a rock from a template");
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Test]
    public void RocksAndTreesShadeTheFloorAndPondsAreSunkIntoIt()
    {
        var content = TestSheets.ReadCorrect(
            sheet
                + """

                  Oak     position=(-2, 2)
                    + Tree
                    + CircleCollider   radius=0.6
                  Puddle  position=(2, 2)
                    + PitWater         depth=0.4
                    + PolygonCollider  path=[(-1, -1) (1, -1) (1, 1) (-1, 1)]
                    + MeshRenderer
                """
                + rocks
        );
        var recipe = content.Load<ArenaRecipe>("SmallRecipe")!;
        var plan = new ArenaBake(recipe).plan;
        var scenery = new Scenery(recipe);
        var raster = new ArenaRaster(plan, scenery.pits, recipe.litArea, texelsPerUnit: 4);
        var light = new Color32[raster.width * raster.height];
        // All texels start out white, so whatever is below 255 afterwards is shade.
        Array.Fill(light, new Color32(255, 255, 255));
        scenery.AddShade(raster, light);
        // The rock at (-2, -2) reaches from x = -3 to -1, so (-1, -2) is at its edge.
        Assert.That(
            (IsDark(-2, 2), IsDark(-1, -2), IsDark(0, 0), IsDark(2, 2)),
            Is.EqualTo((true, true, false, false)),
            "whether it is dark below a tree, beside a rock, in the open and in a pond"
        );
        Assert.That((raster.heights[GetTexel(2, 2)], raster.heights[GetTexel(0, 2)]), Is.EqualTo((-0.4f, 0)));

        // The lit area starts at (-6, -6), is 12 units wide and has 4 texels a unit, with rows
        // counted from the top. In a raster 48 wide, (2, 2) is in row 16 and column 32: 16 * 48 +
        // 32 = 800.
        int GetTexel(float x, float y) => (int)((6 - y) * 4) * raster.width + (int)((x + 6) * 4);

        bool IsDark(float x, float y) => light[GetTexel(x, y)].g < 255;
    }

    [Test]
    public void EverySpawnPointHasRoomForATank()
    {
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        var spawnPoints = new List<SceneObject>();
        foreach (var root in Scenes.active.roots)
            if (root.name == "SpawnPoints")
                for (int i = 0; i < root.transform.childCount; i++)
                    spawnPoints.Add(root.transform.GetChild(i).sceneObject);
        Assert.That(spawnPoints, Has.Count.EqualTo(59));

        int floors = Layers.Mask(Layers.floor);
        var found = new Collider[4];
        foreach (var point in spawnPoints)
        {
            var place = point.transform.position.AsVector2();
            // Exactly one floor, at height 0. The tuple is evaluated from left to right, so
            // found[0] is read after the query has filled it.
            Assert.That((Physics.OverlapPoint(place, floors, found), found[0].transform.position.Z), Is.EqualTo((1, 0)), point.name);
            Assert.That(
                Physics.OverlapCircle(place, 2.75f, _obstacles, found),
                Is.Zero,
                point.name + ", also for a click beside the middle"
            );
        }
        // Two places that must be blocked. Without them, a mask that matches nothing would let the
        // checks above pass.
        Assert.That(Physics.OverlapCircle(new(-82, 0), 0.85f, _obstacles, found), Is.Positive, "the rim is solid");
        Assert.That(Physics.OverlapCircle(new(0, 0), 0.85f, _obstacles, found), Is.Positive, "blocks are, too");
    }

    [Test]
    public void NPCTankAreasAreFreeOfWalls()
    {
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        // Gates and walls count as closed and whole here, so an area has to be free in any state
        // of the match.
        PutEverythingInPlace();
        var found = new Collider[4];
        foreach (var area in FindAll<NPCTankArea>())
        {
            float radius = GetRadius(area);
            // Tries a tank's circle every half unit across the whole area, its far edge included
            // where the size is a multiple of 0.5.
            for (float x = area.maxRect.x; x <= area.maxRect.xMax; x += 0.5f)
            for (float y = area.maxRect.y; y <= area.maxRect.yMax; y += 0.5f)
            {
                var place = area.transform.position + new Vector3(x, y, 0);
                Assert.That(
                    Physics.OverlapCircle(place.AsVector2(), radius, _everythingSolid, found),
                    Is.Zero,
                    area.sceneObject.name + " at " + place
                );
            }
        }
    }

    /// <summary>They would drive into each other.</summary>
    [Test]
    public void NoTwoNPCTanksShareAnArea()
    {
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        var areas = FindAll<NPCTankArea>();
        // Keeping areas apart helps only if each holds a single tank, so this is checked first.
        Assert.That(FindAll<NPCTankSpawner>().Select(static spawner => spawner.targetTankCount), Is.All.EqualTo(1));
        Assert.That(FindAll<ControlPoint>().Select(static point => point.bossTankArea).OfType<NPCTankArea>(), Is.Unique);
        foreach (var area in areas)
        foreach (var other in areas)
            if (area != other)
            {
                // The gap between two areas on each axis, negative where they overlap. If one
                // spans x = 0 to 4 and the other 6 to 9, it is max(0 - 9, 6 - 4) = 2. A wide
                // enough gap on one axis will do, so the larger one is compared with both radii.
                var way = Vector2.Max(GetCorner(area, 0) - GetCorner(other, 2), GetCorner(other, 0) - GetCorner(area, 2));
                Assert.That(
                    Math.Max(way.X, way.Y),
                    Is.GreaterThanOrEqualTo(GetRadius(area) + GetRadius(other)),
                    area.sceneObject.name + " and " + other.sceneObject.name
                );
            }
    }

    /// <summary>A match of one or two players opens four sectors around a control point. Nobody is alone there.</summary>
    [Test]
    public void EveryStartHasAnNPCTank()
    {
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        var spawners = FindAll<NPCTankSpawner>();
        var starts = FindAll<ControlPointRedzoneSector>();
        Assert.That((spawners.Count > 0, starts.Count), Is.EqualTo((true, 9)));
        foreach (var start in starts)
        {
            // The first four indices are the sectors open at the start, so their order in the
            // content matters.
            var open = start.playAreaSectorIndices.Take(4).ToList();
            // A corner on a border can lie in several sectors; one open sector is enough. A
            // spawner counts when all four corners of its area pass.
            bool HasOpenCorner(NPCTankSpawner spawner, int corner) => GetSectors(GetCorner(spawner.tankArea, corner)).Any(open.Contains);
            Assert.That(
                spawners.Exists(spawner => Enumerable.Range(0, 4).All(corner => HasOpenCorner(spawner, corner))),
                start.sceneObject.name
            );
        }
    }

    private static List<byte> GetSectors(Vector2 place)
    {
        var found = new Collider[16];
        int count = Physics.OverlapPoint(place, Layers.Mask(Layers.area), found, triggers: true);
        // Entries from count on hold no result, so they are cut off before the components are
        // read.
        return
        [
            .. found
                .Take(count)
                .Select(static area => area.GetComponent<RedzoneSector>())
                .OfType<RedzoneSector>()
                .Select(static sector => sector.index),
        ];
    }

    private static List<T> FindAll<T>()
        where T : Component
    {
        var found = new List<T>();
        Scenes.FindAll(found, inactive: true);
        return found;
    }

    /// <summary>The corners are numbered clockwise, from the lower left.</summary>
    private static Vector2 GetCorner(NPCTankArea area, int corner)
    {
        var rect = area.maxRect;
        return area.transform.position.AsVector2() + new Vector2(corner < 2 ? rect.x : rect.xMax, corner is 0 or 3 ? rect.y : rect.yMax);
    }

    /// <summary>The radius of the tank that guards the area.</summary>
    private static float GetRadius(NPCTankArea area)
    {
        // An area without a spawner belongs to a boss, and the settings of the first control point
        // stand for all bosses. Of several possible tanks the widest counts.
        var spawner = area.GetComponent<NPCTankSpawner>();
        var settings = spawner == null ? FindAll<ControlPoint>()[0].bossTankSettings : spawner.tankSettings;
        return settings.Max(static tank => tank.weaponCollection.avatarTemplate!.colliderRadius);
    }

    [Test]
    public void SpawnPointsAreOutOfSightOfIdleNPCTanks()
    {
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        const float widestTank = 0.95f;
        var spawners = new List<NPCTankSpawner>();
        var points = new List<SpawnPoint>();
        Scenes.FindAll(spawners);
        Scenes.FindAll(points);
        Assert.That(spawners.Count * points.Count, Is.Positive);
        foreach (var spawner in spawners)
        foreach (var point in points)
        {
            // The area's own coordinates are used, since the rectangle in which the tank idles is
            // given in them.
            var place = spawner.tankArea.transform.ToLocal(point.transform.position);
            var walks = spawner.tankArea.idleRect;
            // Clamping gives the point of the rectangle nearest to the spawn point. With a
            // rectangle from (0, 0) to (4, 4) and a place at (10, 2), that is (4, 2), and the way
            // is 6 long. Inside the rectangle it is 0, which fails.
            var way = new Vector2(place.X - Math.Clamp(place.X, walks.x, walks.xMax), place.Y - Math.Clamp(place.Y, walks.y, walks.yMax));
            Assert.That(
                way.Length(),
                Is.GreaterThan(spawner.tankSettings.Max(static tank => tank.targetDetectionRadius) + widestTank),
                point.sceneObject.name + " and " + spawner.sceneObject.name
            );
        }
    }

    [Test]
    public void EverySpawnPointLeadsToEveryControlPoint()
    {
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        PutEverythingInPlace();
        // One fill from a single place serves all points: whatever it reaches is connected, in
        // both directions.
        var reached = FindReachablePlaces(new(0, 14));
        var points = new List<SpawnPoint>();
        var controlPoints = new List<ControlPoint>();
        Scenes.FindAll(points);
        Scenes.FindAll(controlPoints, inactive: true);
        Assert.That((points.Count, controlPoints.Count), Is.EqualTo((59, 9)));
        foreach (var point in points)
            Assert.That(reached, Does.Contain(GetCell(point.transform.position.AsVector2())), point.sceneObject.name);
        foreach (var point in controlPoints)
        foreach (var place in point.spawnPoints)
            Assert.That(
                reached,
                Does.Contain(GetCell(place + point.transform.position.AsVector2())),
                point.sceneObject.name + " at " + place
            );
    }

    private const float cellSize = 0.25f;

    /// <summary>
    /// The nearest cell, so (0, 14) becomes (0, 56). Multiplying by the cell size leads back to the
    /// centre of the cell.
    /// </summary>
    private static (int, int) GetCell(Vector2 place) => ((int)MathF.Round(place.X / cellSize), (int)MathF.Round(place.Y / cellSize));

    /// <summary>Where the widest tank gets from a place.</summary>
    private static HashSet<(int x, int y)> FindReachablePlaces(Vector2 start)
    {
        const float widestTank = 0.95f;
        var found = new Collider[1];
        var reached = new HashSet<(int x, int y)> { GetCell(start) };
        // A flood fill in four directions. It has no limit of its own and ends because solid
        // things enclose the arena. The start cell is taken as free without a test.
        var open = new Stack<(int x, int y)>(reached);
        while (open.TryPop(out var cell))
            foreach (var next in ((int x, int y)[])[(cell.x + 1, cell.y), (cell.x - 1, cell.y), (cell.x, cell.y + 1), (cell.x, cell.y - 1)])
                if (
                    Physics.OverlapCircle(new Vector2(next.x, next.y) * cellSize, widestTank, _everythingSolid, found) == 0
                    && reached.Add(next)
                )
                    open.Push(next);
        return reached;
    }

    /// <summary>
    /// Adds what can be destroyed, opened or put out of play to the obstacles.
    /// </summary>
    private static readonly int _everythingSolid =
        _obstacles | Layers.Mask(Layers.staticResource, Layers.barrier, Layers.explosive, Layers.gate);

    /// <summary>Also heaps that are not in play, broken walls and open gates.</summary>
    private static void PutEverythingInPlace()
    {
        var colliders = new List<Collider>();
        Scenes.FindAll(colliders, inactive: true);
        // Triggers are left alone because they block nobody. The colliders stay enabled, so later
        // queries in the same scene see them, too.
        foreach (var collider in colliders)
            if (!collider.isTrigger && (Layers.Mask(collider.sceneObject.layer) & _everythingSolid) != 0)
                collider.enabled = true;
    }

    private static ArenaBake Bake(string sheet) => new(TestSheets.ReadCorrect(sheet).Load<ArenaRecipe>("SmallRecipe")!);

    /// <summary>Bakes, and returns the files in base64 by their names.</summary>
    private static Dictionary<string, string> BakeFiles(string folder)
    {
        // Starts from a clean state and reads the folder anew, so that nothing in memory from an
        // earlier bake can make two results equal.
        Frame.Reset();
        Resources.Open(folder, typeof(ArenaRecipe).Assembly);
        var recipe = Resources.Load<ArenaRecipe>("SmallRecipe")!;
        new BakedArena(recipe, new ArenaBake(recipe)).Write();
        return Directory
            .GetFiles(Path.Combine(folder, Arenas.folder))
            .ToDictionary(file => Path.GetFileName(file), file => Convert.ToBase64String(File.ReadAllBytes(file)));
    }
}
