/*
 * Puts simple shapes before a camera in a real window and judges the result by single pixels. Each
 * test gets its own window and a camera at z = -20 that looks at the plane z = 0 against a blue
 * background. Draw must follow every change of the scene, because it fills the pixel array and
 * width that At reads. At turns a position on that plane into a pixel, and IsMostly compares hues
 * rather than exact values, since lighting changes the shade.
 */
using System.Numerics;
using Desktop;
using Engine.Models;
using Game;

namespace Tests.DesktopWindow;

/// <summary>Checks single pixels of screenshots from a real window, never whole images.</summary>
public sealed class DrawingTests : EngineTest
{
    private static readonly Color _red = new(1, 0, 0);
    private static readonly Color _green = new(0, 1, 0);
    /// <summary>
    /// Also the background, so a blue pixel means that nothing was drawn there.
    /// </summary>
    private static readonly Color _blue = new(0, 0, 1);

    private Window _window = null!;
    /// <summary>
    /// The rows of the last picture from top to bottom, each _width pixels long. The height is not
    /// stored but follows from the length.
    /// </summary>
    private Color32[] _pixels = [];
    private int _width;
    private Camera _camera = null!;

    [SetUp]
    public void OpenWindow()
    {
        // Without a display no window can be opened, so the tests count as ignored rather than
        // failed.
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null)
            Assert.Ignore("There is no screen: run the tests under xvfb-run.");
        Resources.Open(ContentFolder.path, System.Reflection.Assembly.Load("Game"));
        _window = new Window("Test", 640, 360);
        PutCamera();
    }

    /// <summary>
    /// Kept apart from the setup because a test that replaces the window needs a new camera as
    /// well.
    /// </summary>
    private void PutCamera()
    {
        _camera = new SceneObject("Eye").AddComponent<Camera>();
        // The camera looks along positive z, so a smaller z is nearer to it and counts as higher.
        _camera.transform.position = new(0, 0, -20);
        _camera.background = _blue;
    }

    /// <summary>
    /// The window is still null if the setup stopped before making one.
    /// </summary>
    [TearDown]
    public void CloseWindow() => _window?.Dispose();

    [Test]
    public void MeshesAreNotMirrored()
    {
        // The corners trace an L: a stem from x = -2 to -1 and a foot from y = -3 to -2. The
        // letter has no symmetry, so a picture flipped either way fails one of the checks.
        Put(new(0, 0, 0), "L", _red, new(-2, -3), new(2, -3), new(2, -2), new(-1, -2), new(-1, 3), new(-2, 3));
        Draw();
        Assert.Multiple(() =>
        {
            Assert.That(IsMostly(At(-1.5f, 2), _red), "the stem stands left");
            Assert.That(IsMostly(At(1.5f, -2.5f), _red), "the foot lies right, below");
            Assert.That(IsMostly(At(1.5f, 2), _blue), "nothing above the foot");
            Assert.That(IsMostly(At(-1.5f, -5), _blue), "nothing below");
        });
    }

    [Test]
    public void HigherObjectsHideLowerOnes()
    {
        PutSquare(0, _red);
        // The nearest square is neither the first nor the last one put down, so drawing in order
        // of creation could not show green.
        PutSquare(-1, _green);
        PutSquare(1, _red);
        Draw();
        Assert.That(IsMostly(At(0, 0), _green));
    }

    [Test]
    public void WhatLiesInOnePlaneIsDrawnInTheOrderOfItsMaterials()
    {
        Material[] materials = [.. Enumerable.Range(0, 8).Select(static i => Paint(i == 7 ? _green : _red))];
        // The squares are put down in the opposite order of their materials. Green has the last
        // material but the first square, so it ends on top only if the materials decide.
        foreach (var material in materials.Reverse())
            PutSquare(0, _red).material = material;
        Draw();
        Assert.That(IsMostly(At(0, 0), _green));
    }

    [Test]
    public void ShadowsFallToTheLowerRight()
    {
        new SceneObject("Light").AddComponent<SceneLight>();
        // The floor only receives shadows, so the dark place can come only from the post.
        Put(default, "Floor", Color.white, new(-9, -9), new(9, -9), new(9, 9), new(-9, 9)).castsShadow = false;
        var post = new SceneObject("Post").AddComponent<MeshRenderer>();
        post.mesh = new Model
        {
            parts =
            [
                new Box
                {
                    size = new(2, 2),
                    to = 2,
                    bevel = 0,
                },
            ],
        };
        post.material = Paint(Color.white);
        Draw();
        // Both places are on the floor beside the post, which reaches 1 to each side: one at its
        // upper left, one at its lower right.
        float open = Brightness(At(-2.5f, 1.5f)),
            shaded = Brightness(At(1.6f, -1.4f));
        Assert.That(shaded, Is.LessThan(open * 0.8f));
    }

    [Test]
    public void ALightMapThatWasUploadedEarlyIsUsed()
    {
        Draw();
        var file = Path.Combine(Path.GetTempPath(), $"early-{Environment.ProcessId}.png");
        Window.SavePicture(file); // blue, so without sunlight
        _window.Dispose();
        // The new window gets the picture as an early upload, while its content reading stays
        // unfinished for five seconds.
        _window = new Window("Test", 640, 360, contentReading: Task.Delay(5000), early: new(file, Task.CompletedTask));
        // The light map below names this file, which is gone by then, so its picture can only come
        // from the early upload.
        File.Delete(file);
        PutCamera();
        var light = new SceneObject("Light").AddComponent<SceneLight>();
        PutSquare(0, _red);
        Draw();
        var open = At(0, 0);
        light.baked = new()
        {
            area = new(-9, -9, 18, 18),
            picture = new() { file = file },
        };
        Draw();
        // The same place is measured without and with the light map. The square itself is
        // unchanged, so any darkening comes from the map.
        Assert.That(Brightness(At(0, 0)), Is.LessThan(Brightness(open) * 0.8f));
    }

    [Test]
    public void PortraitsHoldUpNoFrameWhileTheirModelsAreBuilt()
    {
        _camera.mask = 0; // or it would build them
        // Each model carries a second mesh as its close-up, so four meshes have to be built.
        var models = new NotingMesh[] { new(new()), new(new()) };
        Portrait[] portraits = [.. models.Select(static model => new Portrait { subject = Show(model).sceneObject })];
        // Until a portrait is ready, its id is that of a substitute picture. The loop below
        // therefore waits for the id to change. The second portrait is requested before that loop,
        // so both are pending at once.
        uint missing = GpuTexture.IdOf(portraits[0]);
        GpuTexture.IdOf(portraits[1]);
        while (GpuTexture.IdOf(portraits[0]) == missing)
            _window.RunFrame(0);
        Assert.That(models[1].closeUp!.isBuilt, Is.False, "no portrait waits for the models of the next one");
        while (Graphics.hasUnfinishedPortraits)
            _window.RunFrame(0);
        var builders = models.SelectMany(static model => (int[])[model.builder, model.closeUp!.builder]);
        // A builder of 0 would mean that the mesh was never built, and the current thread's id
        // that building it held up the frames.
        Assert.That(builders, Is.All.GreaterThan(0).And.All.Not.EqualTo(Environment.CurrentManagedThreadId));
    }

    /// <summary>A triangle that notes which thread has built it.</summary>
    private sealed class NotingMesh(NotingMesh? closeUp = null) : Mesh
    {
        /// <summary>
        /// Stays 0 until the mesh is built, as managed thread ids start at 1.
        /// </summary>
        public int builder;
        public override NotingMesh? closeUp { get; } = closeUp;

        protected override void OnBuild()
        {
            builder = Environment.CurrentManagedThreadId;
            Vector3[] corners = [new(0, 0, 0), new(0, 1, 0), new(1, 0, 0)];
            Fill(
                corners,
                corners,
                [],
                new Vector2[3],
                new Color32[3],
                [
                    [0, 1, 2],
                ]
            );
        }
    }

    [Test]
    public void CamerasFilterLayersAndDrawInDepthOrder()
    {
        PutSquare(0, _red).sceneObject.layer = Layers.floor;
        PutSquare(-1, _green).sceneObject.layer = Layers.wall;
        // The green square is nearer and would hide the red one, so red shows that the mask leaves
        // the wall layer out.
        _camera.mask = Layers.Mask(Layers.floor);
        Draw();
        Assert.That(IsMostly(At(0, 0), _red));

        var second = new SceneObject("Second").AddComponent<Camera>();
        second.CopyFrom(_camera);
        second.transform.position = _camera.transform.position;
        second.mask = Layers.Mask(Layers.wall);
        // Only the depth is cleared, which keeps the first camera's picture but lets the second
        // draw over it. Its higher depth value puts it after the first.
        second.clear = CameraClear.Depth;
        second.depth = 1;
        Draw();
        Assert.That(IsMostly(At(0, 0), _green));
    }

    [Test]
    public void APropertyBlockColoursOneRendererOnly()
    {
        // Both squares use this one material, so a change to the material itself would colour
        // both. The block belongs to the right renderer alone.
        var shared = new Material
        {
            shader = "zone",
            color = _red,
            floats = { ["_Stripes"] = 0 },
        };
        var left = PutSquare(0, _red);
        var right = PutSquare(0, _red);
        left.material = shared;
        right.material = shared;
        left.transform.position = new(-3, 0, 0);
        right.transform.position = new(3, 0, 0);
        var block = new PropertyBlock();
        block.SetColor(ShaderProperty.GetId("_Color"), _green);
        right.SetPropertyBlock(block);
        Draw();
        Assert.That(IsMostly(At(-3, 0), _red) && IsMostly(At(3, 0), _green));
    }

    [Test]
    public void TheImageFollowsTheWindowSize()
    {
        PutSquare(0, _red);
        Raylib_cs.Raylib.SetWindowSize(900, 300);
        // The new size needs some frames to reach the window and its picture.
        for (int i = 0; i < 5; i++)
            _window.RunFrame();
        Draw();
        Assert.That((Input.screenSize, _width, _pixels.Length / _width), Is.EqualTo((new Vector2(900, 300), 900, 300)));
        // The square ends at x = 2, so one place lies just inside and one just outside. A picture
        // stretched from the old proportions would move that edge.
        Assert.That(IsMostly(At(1.9f, 0), _red) && IsMostly(At(2.1f, 0), _blue), "not stretched");
    }

    [Test]
    public void ATankHasAColouredOutline()
    {
        var tank = SceneObject.Copy(Resources.Load<Transform>("models/Pip")!);
        var renderers = new List<MeshRenderer>();
        tank.sceneObject.GetComponentsBelow(renderers);
        foreach (var renderer in renderers)
        {
            // The colour goes into a copy, because the loaded material is shared and would stay
            // green for whatever else uses it.
            renderer.material = Asset.Copy(renderer.material!);
            renderer.material.SetColor(ShaderProperty.GetId("_Color"), _green);
        }
        _camera.transform.position = new(0, 0, -8);
        Draw();
        // The rim must be visible somewhere, but the middle of the tank must not take its colour.
        Assert.That(_pixels.Count(pixel => IsMostly(pixel, _green)), Is.GreaterThan(200));
        Assert.That(IsMostly(At(0, 0), _green), Is.False, "only the rim");
    }

    [TestCase(false), TestCase(true)]
    public void ParticlesThatReachIntoTheViewAreNotCulled(bool solid)
    {
        var effect = new SceneObject("Effect").AddComponent<ParticleSystem>();
        effect.transform.position = new(13, 0, 0); // the right edge of the view is at 10.2
        effect.burst = 1;
        // Both bounds are 10, so the particle's size is fixed. Centred at 13 it spans 8 to 18: its
        // centre is outside the view, but the part from 8 to 10.2 must show. Hence red at 9 and
        // background at 7.
        effect.variety = new(10, 10);
        effect.shape = FlatShape.Square;
        effect.color = _red;
        effect.material = solid
            ? Paint(_red)
            : new()
            {
                shader = "flat",
                blend = Blend.Cover,
                doubleSided = true,
            };
        // The solid case draws the particle as a thin box of size 1, scaled up to the same 10 as
        // the flat one.
        if (solid)
            effect.meshes =
            [
                new Model
                {
                    parts =
                    [
                        new Box
                        {
                            size = new(1, 1),
                            to = 0.01f,
                            bevel = 0,
                        },
                    ],
                },
            ];
        effect.Play();
        Draw();
        Assert.That(IsMostly(At(9, 0), _red) && IsMostly(At(7, 0), _blue));
    }

    /// <summary>The fill starts at the top.</summary>
    [TestCase(0.25f, "NE")]
    [TestCase(0.5f, "NE SE")]
    [TestCase(0.75f, "NE SE SW")]
    public void ARadialImageFillsClockwise(float fill, string filled)
    {
        var content = TestSheets.ReadCorrect(
            FormattableString.Invariant(
                $"""
                template Screen
                  + Canvas
                  Clock       sizeDelta=(200, 200)
                    + Image   mode=Radial  fill={fill}  color=#ff0000
                """
            )
        );
        SceneObject.Copy(content.Load<Transform>("Screen")!);
        Draw();
        // The clock is centred at (320, 180) in the 640 by 360 window, and each place lies 20
        // pixels from there both ways. Rows count downwards, so y = 160 is the upper half.
        var places = new (string name, int x, int y)[] { ("NE", 340, 160), ("SE", 340, 200), ("SW", 300, 200), ("NW", 300, 160) };
        Assert.That(
            string.Join(' ', places.Where(place => IsMostly(_pixels[place.y * _width + place.x], _red)).Select(place => place.name)),
            Is.EqualTo(filled)
        );
    }

    private MeshRenderer PutSquare(float z, Color color) =>
        Put(new(0, 0, z), "Square", color, new(-2, -2), new(2, -2), new(2, 2), new(-2, 2));

    private static MeshRenderer Put(Vector3 at, string name, Color color, params Vector2[] corners)
    {
        var renderer = Show(new BoardMesh { corners = corners }, name);
        renderer.transform.position = at;
        renderer.material = Paint(color);
        return renderer;
    }

    /// <summary>
    /// The red paint is only a default, which Put replaces with its own colour.
    /// </summary>
    private static MeshRenderer Show(Mesh mesh, string name = "Model")
    {
        var renderer = new SceneObject(name).AddComponent<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.material = Paint(_red);
        return renderer;
    }

    /// <summary>
    /// Each call makes a new material, so the order of calls is the order of materials on which the
    /// test of coplanar squares relies.
    /// </summary>
    private static Material Paint(Color color) =>
        new()
        {
            shader = "toy",
            paints = [color],
            floats = { ["_Gloss"] = 0 },
        };

    /// <summary>
    /// Runs two frames and only then reads the picture, so earlier calls of At refer to the
    /// previous one.
    /// </summary>
    private void Draw()
    {
        _window.RunFrame(1 / 60.0);
        _window.RunFrame(1 / 60.0);
        _pixels = Window.ReadPicture(out _width);
    }

    /// <summary>The pixel at a position on the floor.</summary>
    private Color32 At(float x, float y)
    {
        // Viewport heights grow upwards but rows downwards, hence 1 - Y. The middle of a 640 by
        // 360 picture is row 180, column 320, index 180 * 640 + 320 = 115520. The position must
        // lie within the view, or the index hits another row or leaves the array.
        var share = _camera.ToViewport(new(x, y, 0));
        int height = _pixels.Length / _width;
        return _pixels[(int)((1 - share.Y) * height) * _width + (int)(share.X * _width)];
    }

    /// <summary>
    /// The sum runs from 0 to 765 and is only used to compare two places.
    /// </summary>
    private static float Brightness(Color32 color) => color.r + color.g + color.b;

    /// <summary>
    /// Expects a pure red, green or blue. The wanted channel must exceed 0.35 and twice the sum of
    /// the others: (0.6, 0.1, 0.1) is red, as 0.6 &gt; 0.4, but white is not, as 1 &lt; 4. A wanted
    /// white would leave no other channel to compare with.
    /// </summary>
    private static bool IsMostly(Color32 pixel, Color color)
    {
        Color seen = pixel;
        float wanted = seen.r * color.r + seen.g * color.g + seen.b * color.b;
        return wanted > 0.35f && wanted > 2 * (seen.r + seen.g + seen.b - wanted);
    }
}
