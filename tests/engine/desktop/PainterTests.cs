using Desktop;

namespace Tests.DesktopWindow;

/// <summary>Checks where the interface is drawn, in screenshots of a real window at half the canvas size.</summary>
public sealed class PainterTests : OfUi.UiTest
{
    private const float scale = 0.5f;

    private Window _window = null!;
    private Color32[] _pixels = [];
    private int _width;

    [SetUp]
    public void OpenWindow()
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null)
            Assert.Ignore("There is no screen: run the tests under xvfb-run.");
        Resources.Open(ContentFolder.path, typeof(Game.Tweening).Assembly);
        _window = new Window("Test", 640, 360);
    }

    [TearDown]
    public void CloseWindow() => _window?.Dispose();

    [Test]
    public void TextIsUprightAndAsWideAsMeasured()
    {
        Draw("template Panel sizeDelta=(600, 100)\n  + Text text=\"LLLLL\" fontSize=100 bold=true");
        var (left, bottom, right, top) = FindBright();
        float width = Platform.textMetrics.GetWidth("LLLLL", new(100, true, false));
        Assert.Multiple(() =>
        {
            Assert.That(right - left, Is.EqualTo(width).Within(12), "but for the room beside the letters");
            Assert.That(top - bottom, Is.EqualTo(71).Within(4), "the height of capitals");
            Assert.That(IsBright(left + 4, top - 4) && IsBright(left + width / 5 - 8, bottom + 4), "stem to the left, foot below");
            Assert.That(IsBright(left + width / 5 - 8, top - 4), Is.False, "nothing above the foot");
        });
    }

    [Test]
    public void ARadialImageFillsClockwise()
    {
        Draw("template Panel sizeDelta=(200, 200)\n  + Image mode=Radial fill=0.3");
        Assert.That((IsBright(50, 50), IsBright(90, -20), IsBright(50, -90), IsBright(-50, 50)), Is.EqualTo((true, true, false, false)));
    }

    [Test]
    public void AMaskHidesWhatLiesOutside()
    {
        var panel = Draw(
            """
            template Panel sizeDelta=(200, 200)
              + Mask
              Wide sizeDelta=(600, 600)
                + Image
            """
        );
        Assert.That(FindBright(), Is.EqualTo((-100f, -100f, 100f, 100f)));
        panel.sizeDelta = new(0, 200);
        DrawAgain();
        Assert.That(_pixels.Any(IsBright), Is.False, "closed");
    }

    [Test]
    public void NineSliceBordersShrinkOnlyWhenTheImageIsTooSmall()
    {
        const string frame =
            "asset Frame : Sprite size=(120, 120) border=(40, 40, 40, 40) drawing=\"<rect x='10' y='10' width='100' height='100' fill='none' stroke='white' stroke-width='20'/>\"\n";
        Draw(frame + "template Panel sizeDelta=(300, 200)\n  + Image sprite=Frame");
        Assert.That((IsBright(-135, 0), IsBright(-125, 0), IsBright(0, 85), IsBright(0, 75)), Is.EqualTo((true, false, true, false)));
        Draw(frame + "template Panel sizeDelta=(300, 40)\n  + Image sprite=Frame");
        Assert.That((IsBright(-145, 0), IsBright(-135, 0), IsBright(0, 15), IsBright(0, 5)), Is.EqualTo((true, false, true, false)));
    }

    [Test]
    public void AChangedSpriteIsDrawnAgain()
    {
        var panel = Draw(
            "asset Dot : Sprite drawing=\"<rect width='64' height='64' fill='black'/>\"\ntemplate Panel sizeDelta=(64, 64)\n  + Image sprite=Dot"
        );
        var sprite = panel.GetComponent<Image>()!.sprite!;
        sprite.drawing = "<rect width='32' height='64' fill='white'/>";
        sprite.OnAfterDeserialize();
        DrawAgain();
        Assert.That(FindBright(), Is.EqualTo((-32f, -32f, 0f, 32f)));
    }

    [Test]
    public void ADamagedDrawingIsReportedAndLeftOut()
    {
        Draw("asset Damaged : Sprite drawing=\"<rect\"\ntemplate Panel sizeDelta=(600, 100)\n  + Image sprite=Damaged");
        ExpectError("Drawing Cannot Be Read: Damaged");
    }

    private RectTransform Draw(string sheet)
    {
        Scenes.Reset();
        var panel = Open(sheet);
        Input.screenSize = new(640, 360);
        DrawAgain();
        return panel;
    }

    private void DrawAgain()
    {
        _window.RunFrame(1 / 60.0);
        _window.RunFrame(1 / 60.0);
        _pixels = Window.ReadPicture(out _width);
    }

    /// <summary>The pixel at a canvas position, relative to its centre.</summary>
    private bool IsBright(float x, float y) => IsBright(_pixels[(int)(180 - y * scale) * _width + (int)(320 + x * scale)]);

    private static bool IsBright(Color32 pixel) => pixel.g > 127;

    /// <summary>The bounds of all bright pixels, relative to the canvas's centre.</summary>
    private (float left, float bottom, float right, float top) FindBright()
    {
        var places =
            from index in Enumerable.Range(0, _pixels.Length)
            where IsBright(_pixels[index])
            select (x: index % _width, y: index / _width);
        int left = places.Min(static place => place.x),
            right = places.Max(static place => place.x) + 1;
        int top = places.Min(static place => place.y),
            bottom = places.Max(static place => place.y) + 1;
        return ((left - 320) / scale, (180 - bottom) / scale, (right - 320) / scale, (180 - top) / scale);
    }
}
