/*
 * Checks how panels show and hide over time. TweenVisible takes Show and Hide calls and drives the
 * tween components beside it; TweenVisibleContainer does so for a list of panels with delays
 * between them. A test opens a sheet, makes its calls, passes frames with Run or Watch, then reads
 * the panel's state and the callbacks noted in _heard.
 */
using Game;

namespace Tests.OfUi;

public sealed class VisibilityTests : UiTest
{
    /// <summary>A panel that fades in half a second and scales in one.</summary>
    private const string sheet = """
        template Panel sizeDelta=(9, 9)
          + Image color=#ffffff
          + TweenVisible defaultShown=true
          + TweenVisibleGraphic settings={hiddenColor=#ffffff00 showSettings={duration=0.5} hideSettings={duration=0.5}}
          + TweenVisibleTransform settings={type=SCALE shownValue=(1, 1, 1) hiddenValue=(0, 0, 0) showSettings={duration=1} hideSettings={duration=1}}
        """;

    private readonly List<string> _heard = [];

    /// <summary>
    /// NUnit by default runs a fixture's tests on one object, so callbacks would carry over between
    /// them.
    /// </summary>
    [SetUp]
    public void Forget() => _heard.Clear();

    [Test]
    public void APanelIsHiddenWhenItsLastTweenEnds()
    {
        var panel = Open(sheet).GetComponent<TweenVisible>()!;
        RunFrames(1);
        panel.Hide(() => _heard.Add("gone, active " + panel.sceneObject.activeSelf));
        // The fade is over after 0.5 s, but the scale stands at 1 - 0.75 = 0.25. The object stays
        // active until the slower tween ends, though visible is false already.
        Run(0.75);
        Assert.That(
            (panel.visible, panel.sceneObject.activeSelf, panel.transform.localScale.X),
            Is.EqualTo((false, true, 0.25f)).Within(0.02)
        );
        // The text is built when the callback runs, so it proves that the object was switched off
        // first.
        Run(0.5);
        Assert.That(_heard, Is.EqualTo(new[] { "gone, active False" }));
    }

    [Test]
    public void ShowingAPanelWhileItHidesReversesItAndDropsTheCallback()
    {
        var panel = Open(sheet).GetComponent<TweenVisible>()!;
        RunFrames(1);
        panel.Hide(() => _heard.Add("gone"));
        Run(0.5);
        panel.Show(() => _heard.Add("there"));
        Assert.That(panel.transform.localScale.X, Is.EqualTo(0.5f).Within(0.02), "it goes on from where it is");
        // The panel is already on its way in, so this callback comes ahead of the earlier one,
        // which waits for the tween.
        panel.Show(() => _heard.Add("there already"));
        Run(1.1);
        Assert.That(_heard, Is.EqualTo(new[] { "there already", "there" }));
    }

    [Test]
    public void APanelStartsHiddenUnlessItIsShown()
    {
        var hidden = Open(sheet.Replace("defaultShown=true", "")).GetComponent<TweenVisible>()!;
        var shown = Open(sheet.Replace("defaultShown=true", "")).GetComponent<TweenVisible>()!;
        var late = Open(sheet.Replace("defaultShown=true", "")).GetComponent<TweenVisible>()!;
        // Set before the first frame, visible shows the panel without a fade: alpha is 1 after
        // three frames.
        shown.visible = true;
        RunFrames(1);
        Assert.That(hidden.sceneObject.activeSelf, Is.False, "before the first picture");
        late.Show();
        RunFrames(2);
        Assert.That(
            (
                hidden.sceneObject.activeSelf,
                shown.sceneObject.activeSelf,
                shown.GetComponent<Image>()!.color.a,
                late.sceneObject.activeSelf
            ),
            Is.EqualTo((false, true, 1f, true))
        );
        var called = Open(sheet.Replace("defaultShown=true", "")).GetComponent<TweenVisible>()!;
        called.Show();
        called.Hide(() => _heard.Add("gone"));
        Run(1.1);
        Assert.That(_heard, Is.EqualTo(new[] { "gone" }), "also when it was called and sent away before it first appeared");
        // Reset goes back to the sheet's default without a frame.
        shown.Reset();
        Assert.That((shown.visible, shown.sceneObject.activeSelf), Is.EqualTo((false, false)));
    }

    [Test]
    public void APanelWithoutTweensShowsAndHidesAtOnce()
    {
        var panel = Open("template Panel sizeDelta=(9, 9)\n  + TweenVisible").GetComponent<TweenVisible>()!;
        // No frame runs in this test, so both callbacks must come from within the calls.
        panel.Show(() => _heard.Add("there"));
        panel.Hide(() => _heard.Add("gone"));
        Assert.That((_heard, panel.sceneObject.activeSelf), Is.EqualTo((new[] { "there", "gone" }, false)));
    }

    [Test]
    public void AMaterialTweenReversesFromItsCurrentValue()
    {
        var panel = Open(
            """
            asset Veil : Material
            template Panel sizeDelta=(9, 9)
              + MeshRenderer materials=[Veil]
              + TweenVisible alwaysActive=true
              + TweenVisibleMaterial renderers=[MeshRenderer] settings={type=FLOAT valueName=strength shownFloat=1 showSettings={duration=1} hideSettings={duration=1}}
            """
        );
        var veil = panel.GetComponent<TweenVisible>()!;
        var renderer = panel.GetComponent<MeshRenderer>()!;
        RunFrames(1);
        veil.Show();
        Run(0.5);
        veil.Hide();
        Assert.That(renderer.material!.floats["strength"], Is.EqualTo(0.5f).Within(0.02));
        // Hiding takes its full second from the value it started at: half way from 0.5 to 0 is
        // 0.25. At the speed of the show it would be 0 by now.
        Run(0.5);
        Assert.That(renderer.material!.floats["strength"], Is.EqualTo(0.25f).Within(0.02));
    }

    [Test]
    public void AContainerShowsItsPanelsOneAfterAnother()
    {
        var panel = Open(
            """
            template Panel sizeDelta=(9, 9)
              + TweenVisibleContainer tweens=[{tween=A nextTweenDelay=0.1} {tween=B nextTweenDelay=0.2} {tween=C nextTweenDelay=0.3}]
              A
                + TweenVisible alwaysActive=true
                + TweenVisibleTransform settings={type=POSITION shownValue=(1, 0, 0) showSettings={duration=0.01} hideSettings={duration=0.01}}
              B
                + TweenVisible alwaysActive=true
                + TweenVisibleTransform settings={type=POSITION shownValue=(1, 0, 0) showSettings={duration=0.01} hideSettings={duration=0.01}}
              C
                + TweenVisible alwaysActive=true
                + TweenVisibleTransform settings={type=POSITION shownValue=(1, 0, 0) showSettings={duration=0.01} hideSettings={duration=0.01}}
            """
        );
        var container = panel.GetComponent<TweenVisibleContainer>()!;
        RunFrames(1);
        // A panel's delay holds back the one after it: A at 0, B at 0.1, C at 0.1 + 0.2 = 0.3.
        container.Show(() => _heard.Add("there"));
        Assert.That(Watch(panel, 1), Is.EqualTo("A 0.0, B 0.1, C 0.3"));
        container.Hide(() => _heard.Add("gone"));
        // Hiding goes through the list backwards, and a panel waits for its own delay first: C at
        // 0.3, B at 0.3 + 0.2 = 0.5, A at 0.6.
        Assert.That(Watch(panel, 0), Is.EqualTo("C 0.3, B 0.5, A 0.6"));
        Assert.That(_heard, Is.EqualTo(new[] { "there", "gone" }));
    }

    /// <summary>Which panel arrives when, to a tenth of a second.</summary>
    private static string Watch(RectTransform panel, float place)
    {
        var arrived = new List<string>();
        // A hundred frames of 0.01 s make one second, enough for the last arrival at 0.6. The
        // frame number counts the frames already run, and rounding down to tenths hides the
        // tween's own 0.01 s: frame 31 gives 3.1, then 3, then 0.3.
        for (int frame = 0; frame < 100; frame++)
        {
            for (int i = 0; i < panel.childCount; i++)
                if (panel.GetChild(i).localPosition.X == place && !arrived.Exists(text => text[0] == panel.GetChild(i).sceneObject.name[0]))
                    arrived.Add(FormattableString.Invariant($"{panel.GetChild(i).sceneObject.name} {Math.Floor(frame / 10.0) / 10:0.0}"));
            Frame.Run(0.01);
        }
        return string.Join(", ", arrived);
    }

    /// <summary>
    /// The cast drops a part of a frame: 1.1 s is 70.4, so 70 frames.
    /// </summary>
    private static void Run(double seconds) => RunFrames((int)(seconds * 64));
}
