/*
 * Checks components that move, scale or repaint objects, from material swaps and explosions to
 * billboards, followers and tiles, and the resolution that phones ask for. Most tests get their
 * object from Make, which writes a small sheet, loads it and copies its template into the scene.
 * They then set positions, let RunFrames advance the game clock and compare transforms or
 * renderers with values worked out by hand. Steps such as 1/32 or 0.0625 s add up without
 * rounding, so the moments they lead to are exact.
 */
using System.Numerics;
using Game;

namespace Tests.OfPresentation;

public sealed class AnimatorTests : EngineTest
{
    /// <summary>
    /// Lets a test set Platform.graphics while nothing is drawn.
    /// </summary>
    private sealed class NoPicture : IGraphics
    {
        public void DrawFrame() { }

        public void PrepareShaders() { }
    }

    /// <summary>
    /// Platform.graphics is static, so the NoPicture of the walking test would otherwise stay for
    /// the tests that follow.
    /// </summary>
    [TearDown]
    public void CloseTheWindow() => Platform.graphics = null;

    /// <summary>
    /// Builds a sheet whose template carries one T with the given fields. The text in below starts
    /// on a new line and brings its own indentation: two spaces put a component or child under
    /// Thing, none starts an asset. The result is a copy in the scene, not the loaded template.
    /// </summary>
    private static T Make<T>(string fields, string below = "")
        where T : Component
    {
        var content = TestSheets.ReadCorrect($"template Thing\n  + {typeof(T).Name}  {fields}\n{below}");
        return SceneObject.Copy(content.Load<T>("Thing")!);
    }

    [Test]
    public void AHitShowsAnotherMaterialForAMomentAndHidingEndsIt()
    {
        var swap = Make<MaterialSwap>(
            "swapMaterial=Hit  swapDuration=0.2  renderers=[Body]",
            "  Body\n    + MeshRenderer  materials=[Paint]\nasset Hit : Material\nasset Paint : Material"
        );
        var body = swap.renderers[0];
        swap.Swap();
        RunFrames(seconds: 0.1);
        // At the next check 0.25 s have passed since the first swap but 0.15 s since this one, so
        // Hit stays only if the 0.2 s are counted anew. A further 0.1 s makes 0.25 s and brings
        // Paint back.
        swap.Swap(); // begins again
        RunFrames(seconds: 0.15);
        Assert.That(body.material!.name, Is.EqualTo("Hit"));
        RunFrames(seconds: 0.1);
        Assert.That(body.material.name, Is.EqualTo("Paint"));
        swap.Swap();
        // Hiding has to restore the paint at once, as no frame runs before the check. A swap on
        // the hidden object must then change nothing.
        swap.sceneObject.SetActive(false);
        Assert.That(body.material.name, Is.EqualTo("Paint"));
        swap.Swap();
        Assert.That(body.material.name, Is.EqualTo("Paint"), "while it is hidden");
    }

    [Test]
    public void AShaderTransformTurnsAMeshAboutItsObject()
    {
        var shake = Make<ShaderTransform>("rotation=(0, 0, 90)", "  + MeshRenderer");
        shake.transform.position = new(5, 0, 0);
        var block = new PropertyBlock();
        shake.UpdateMatrix();
        shake.GetComponent<MeshRenderer>()!.GetPropertyBlock(block);
        // The point lies 2 to the right of the object at x = 5, so a quarter turn about the object
        // takes it to (5, 2, 0). A turn about the world's origin would give (0, 7, 0).
        Vector3 tip = Vector3.Transform(new(7, 0, 0), block.GetMatrix(ShaderProperty.transformMatrix));
        Assert.That(Vector3.Distance(tip, new(5, 2, 0)), Is.LessThan(0.001f));
        shake.ClearMatrix();
        shake.GetComponent<MeshRenderer>()!.GetPropertyBlock(block);
        Assert.That(block.GetMatrix(ShaderProperty.transformMatrix), Is.EqualTo(Matrix4x4.Identity));
    }

    [Test]
    public void AnExplosionThrowsItsPartsUpShrinksThemAndCanBeRepeated()
    {
        var explosion = Make<RigidbodyExplosion>(
            "minForce=2  maxForce=3  minUpwardsForce=1  maxUpwardsForce=1  minDuration=0.5  maxDuration=1",
            "  Lid  position=(1, 2, 0)  scale=(2, 2, 2)\n    + RigidBody"
        );
        Transform lid = explosion.transform.GetChild(0);
        // The second pass shows that the explosion put its parts back and hid itself, since the
        // same starting state is checked again.
        for (int time = 0; time < 2; time++)
        {
            Assert.That((explosion.sceneObject.activeSelf, lid.localPosition), Is.EqualTo((false, new Vector3(1, 2, 0))));
            explosion.Explode();
            // A quarter of a second. Shrinking evenly from 2, the lid would be at 1 with the
            // shortest duration of 0.5 s and at 1.5 with the longest of 1 s, hence the range
            // below.
            RunFrames(8, 1 / 32.0);
            Assert.That(lid.position.Z, Is.Negative, "towards the viewer");
            Assert.That(lid.localScale.X, Is.InRange(1, 1.6f));
            // Together with the 8 frames before, this makes 34/32 s, just past the longest
            // duration.
            RunFrames(26, 1 / 32.0);
        }
    }

    /// <summary>
    /// The three numbers are the label's up direction at the start. With axis Y the label has to
    /// keep the rotation it was given; with All it turns its forward to the camera, which also
    /// tilts its up away from the start.
    /// </summary>
    [TestCase(BillboardAxis.All, 0, 0, -1)]
    [TestCase(BillboardAxis.Y, 0, 0, -1)]
    public void ABillboardFacesTheCamera(BillboardAxis axis, float x, float y, float z)
    {
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.transform.position = new(3, 4, -10);
        var label = Make<Billboard>($"axis={axis}");
        label.transform.position = new(3, 0, 0);
        label.transform.rotation = Euler.LookAlong(Vector3.UnitY, new(x, y, z));
        RunFrames();
        Vector3 toCamera = Vector3.Normalize(camera.transform.position - label.position);
        bool isFree = axis == BillboardAxis.All;
        Assert.That(Vector3.Distance(label.transform.forward, isFree ? toCamera : Vector3.UnitY), Is.LessThan(0.001f));
        Assert.That(Vector3.Distance(label.transform.up, new(x, y, z)), isFree ? Is.GreaterThan(0.1f) : Is.LessThan(0.001f));

        // Without perspective the camera's position no longer matters. The expected forward is
        // then +Z, along the view, whereas the perspective case above wants it to point at the
        // camera.
        camera.orthographic = true;
        label.axis = BillboardAxis.All;
        RunFrames();
        Assert.That(Vector3.Distance(label.transform.forward, Vector3.UnitZ), Is.LessThan(0.001f), "the viewing direction");
    }

    [Test]
    public void AnotherManagerTakesTheBillboardsOfOneThatWasRemoved()
    {
        var label = Make<Billboard>("");
        // The frame after this lets the removal take place before the label is hidden and shown
        // again.
        SceneObject.Destroy(BillboardManager.instance.sceneObject);
        RunFrames();
        // Hiding a label must not bring a manager into being. Only showing it does, and a node
        // with a List proves that the label was entered somewhere.
        label.sceneObject.SetActive(false);
        Assert.That(Scenes.active.roots.Exists(static root => root.GetComponent<BillboardManager>() != null), Is.False);
        label.sceneObject.SetActive(true);
        Assert.That(label.node.List, Is.Not.Null);
    }

    [Test]
    public void AWalkAdvancesWithTheWayAndStandsWithTheTank()
    {
        Platform.graphics = new NoPicture();
        var walk = Make<AnimateOnMove>(
            "rate=2",
            "  + Animation  clip=Walk\nasset Walk : AnimationClip  length=1  loop=true  tracks=[{property=scale.x curve=[(0, 0) (1, 4)]}]"
        );
        walk.transform.position = new(1, 0, 0);
        // The way from 0 to 1 divided by the rate of 2 gives clip time 0.5, where the curve from 0
        // to 4 stands at 2. Three frames run although the object moved once, so standing still
        // must not advance the clip.
        RunFrames(3);
        Assert.That(walk.transform.localScale.X, Is.EqualTo(2));
        // Another 1.5 makes 2.5 in all, or clip time 1.25. The loop wraps it to 0.25, where the
        // curve is at 1. The way counts in any direction, here downwards.
        walk.transform.position = new(1, -1.5f, 0);
        RunFrames();
        Assert.That(walk.transform.localScale.X, Is.EqualTo(1), "into the next cycle");
    }

    /// <summary>
    /// One swing from 1 to 3 and back takes the interval of 2 s. The last case tells the curve from
    /// a straight line, which would be at 1.5 after 1.75 s; the expected 1.25 lies on one that
    /// slows down near its ends.
    /// </summary>
    [TestCase(0.5f, 2), TestCase(1, 3), TestCase(1.5f, 2), TestCase(1.75f, 1.25f)]
    public void AScalerSwingsBetweenItsSizes(float seconds, float scale)
    {
        var scaler = Make<Scaler>("scaleRange=((1, 1, 1), (3, 3, 3))  scaleInterval=2");
        // Each tested moment is a multiple of 0.125, so the loop stops right on it.
        while (Time.time < seconds)
            RunFrames(seconds: 0.125);
        Assert.That(scaler.transform.localScale.X, Is.EqualTo(scale).Within(0.001f));
    }

    /// <summary>
    /// Up to distance 1 the scale stays at 2 and from 3 on at 0.5. Distance 2 is halfway: (2 + 0.5)
    /// / 2 = 1.25.
    /// </summary>
    [TestCase(0, 2), TestCase(1, 2), TestCase(2, 1.25f), TestCase(9, 0.5f)]
    public void WhatIsFartherAwayIsSmaller(float distance, float scale)
    {
        var mark = Make<ProximityScale>("distanceRange=(1, 3)  scaleRange=(0.5, 2)");
        mark.proximityTransform = new SceneObject("Center").transform;
        // The depth of 5 must not count; otherwise even the first case would lie beyond the range
        // and give 0.5.
        mark.transform.position = new(0, distance, 5);
        RunFrames();
        Assert.That(mark.transform.localScale.X, Is.EqualTo(scale));
    }

    [Test]
    public void AFollowerFliesToItsTargetAndLosesItOnce()
    {
        var follower = Make<PositionFollower>("");
        var target = new SceneObject("Target").transform;
        int lost = 0;
        follower.onTargetLost += () => lost++;
        target.position = new(4, 0, 0);
        follower.Interpolate(target, TweenEasing.Linear.EaseNone, duration: 1);
        // Half of the flight's second, so about half of the 4 units. The tolerance of 0.3 covers
        // one frame, which moves the follower by 0.25.
        RunFrames(8, 0.0625);
        Assert.That(follower.transform.position.X, Is.EqualTo(2).Within(0.3f));
        // 17 frames make 1.0625 s, so the flight is over. From here on the follower has to stick
        // to its target, also when that moves.
        RunFrames(9, 0.0625);
        target.position = new(4, 3, 0);
        RunFrames();
        Assert.That(follower.transform.position, Is.EqualTo(target.position));
        // A hidden target counts as lost. The follower stays at height 3 although the target goes
        // to the origin, and three frames must raise the event once.
        target.sceneObject.SetActive(false);
        target.position = default;
        RunFrames(3);
        Assert.That((follower.transform.position.Y, lost), Is.EqualTo((3f, 1)));
    }

    /// <summary>
    /// From the start at (0, 0), the second case keeps two of the three columns. The third moves so
    /// far that no tile is shared, which leaves just the positions to check.
    /// </summary>
    [TestCase(0, 0), TestCase(1, 0), TestCase(-3, 2)]
    public void TilesSurroundTheCenterAndStayWhereTheyAre(int x, int y)
    {
        var template = new SceneObject("Tile").transform;
        var tiles = new RandomTileManager
        {
            tileTemplates = [template],
            tileSize = 2,
            tileDepth = 1,
        };
        tiles.CreateTiles();
        var before = GetTiles();
        tiles.UpdateTiles(new(x * 2, y * 2, 0));
        var after = GetTiles();
        // The three columns and rows round the center's own tile: for x = -3 these are -4, -3 and
        // -2.
        var expected = from column in Enumerable.Range(x - 1, 3) from row in Enumerable.Range(y - 1, 3) select (column, row);
        Assert.That(after.Keys, Is.EquivalentTo(expected));
        Assert.That(after.Where(tile => before.ContainsKey(tile.Key)), Has.All.Matches<KeyValuePair<(int, int), SceneObject>>(IsSame));

        bool IsSame(KeyValuePair<(int, int), SceneObject> tile) => before[tile.Key] == tile.Value;
        // Tiles are centered at (column + 0.5) * 2, so position / 2 - 0.5 gives the column back.
        // Two tiles in one place would make ToDictionary throw and fail the test.
        Dictionary<(int, int), SceneObject> GetTiles() =>
            Scenes
                .active.roots.Where(root => root != template.sceneObject)
                .ToDictionary(root => ((int)(root.transform.position.X / 2 - 0.5f), (int)(root.transform.position.Y / 2 - 0.5f)));
    }

    [Test]
    public void ASpriteAnimationWithoutFramesShowsNothing()
    {
        var run = Make<SpriteSequence>("spriteSwapper={frameRate=4 frames=[First Second]}", "  + SpriteRenderer\n" + sprites);
        var renderer = run.GetComponent<SpriteRenderer>()!;
        run.Play();
        Assert.That(renderer.sprite!.name, Is.EqualTo("First"));
        // At 4 frames a second a sprite lasts 0.25 s. After 0.3125 s the second one shows, and
        // after 0.625 s both are over and the object hides itself.
        RunFrames(5, 0.0625);
        Assert.That((renderer.sprite!.name, run.sceneObject.activeSelf), Is.EqualTo(("Second", true)));
        RunFrames(5, 0.0625);
        Assert.That(run.sceneObject.activeSelf, Is.False);
        run.spriteSwapper.frames = [];
        run.Play();
        Assert.That(renderer.sprite, Is.Null);
    }

    private const string sprites = "asset First : Sprite\nasset Second : Sprite";

    [Test]
    public void PhonesGetACoarserPicture()
    {
        var phone = Peer.Take("phone", fresh: true);
        phone.Run(static () => Input.screenSize = new(2560, 1440));
        // The second start finds the screen already at 960 by 540, as set at the end of the first,
        // and must ask for the same size again instead of shrinking it once more.
        for (int start = 0; start < 2; start++)
        {
            var wanted = phone.Run(static () =>
            {
                new SceneObject("Start").AddComponent<AndroidResolutionScaler>();
                Frame.Run(0.1);
                Input.screenSize = new(960, 540);
                return Device.wantedResolution.ToString();
            });
            Assert.That(wanted, Does.Contain("width = 960, height = 540, refreshRate = 30"));
        }
    }
}
