/*
 * Checks a progress bar, a time label, click sounds, a blinking sprite and a button that works
 * once. The sound test loads a template from the content folder; the others build a panel from a
 * short sheet. They call the component directly or pass frames, then read back what the player
 * would see.
 */
using Game.UI;

namespace Tests.OfUi;

public sealed class WidgetTests : UiTest
{
    /// <summary>
    /// Progress is held between 0 and 1, and not-a-number counts as 0. The results fit the number
    /// beside a colour being the top of its range: 0.8 is above 0.5 and stays green, 0.5 itself is
    /// yellow, 0.1 is under 0.25 and red.
    /// </summary>
    [TestCase(1.7f, 1, "#00ff00")]
    [TestCase(0.8f, 0.8f, "#00ff00")]
    [TestCase(0.5f, 0.5f, "#ffff00")]
    [TestCase(0.1f, 0.1f, "#ff0000")]
    [TestCase(float.NaN, 0, "#ff0000")]
    public void AProgressBarFillsAndChangesItsColour(float value, float fill, string color)
    {
        var bar = Open(
                """
                template Panel sizeDelta=(200, 10)
                  + Image mode=Horizontal
                  + ProgressBar fill=Image colorProgressImages=[{image=Image colors=[(#00ff00, 1), (#ffff00, 0.5), (#ff0000, 0.25)]}]
                """
            )
            .GetComponent<ProgressBar>()!;
        bar.SetProgress(value);
        Assert.That((bar.fill.fill, ((Color32)bar.fill.color).ToString()), Is.EqualTo((fill, color)));
        bar.SetRelativeWidth(0.05f, 20);
        Assert.That(bar.fill.rectTransform.rect.width, Is.EqualTo(0.1f));
    }

    /// <summary>
    /// The precision names the largest unit shown: with MINUTES the hour of 1:02:03 is left out.
    /// Days may take more than two digits, and a negative span shows as zero.
    /// </summary>
    [TestCase(DateTimePrecision.MINUTES, null, "1:02:03", "02:03")]
    [TestCase(DateTimePrecision.HOURS, "Ends in ", "1:02:03", "Ends in 01:02:03")]
    [TestCase(DateTimePrecision.DAYS, null, "123.00:00:04", "123:00:00:04")]
    [TestCase(DateTimePrecision.HOURS, null, "-1:02:03", "00:00:00")]
    public void TimesShowTwoDigitsPerUnit(DateTimePrecision precision, string? prefix, string span, string expected)
    {
        var label = Open($"template Panel sizeDelta=(9, 9)\n  + Text\n  + Game.UI.DateTime precision={precision}")
            .GetComponent<Game.UI.DateTime>()!;
        label.SetPrefix(prefix);
        label.UpdateTime(TimeSpan.Parse(span));
        Assert.That(label.text, Is.EqualTo(expected));
    }

    [Test]
    public void ADisabledButtonMakesNoClickSound()
    {
        Resources.Open(ContentFolder.path, typeof(PointerClickSounds).Assembly);
        var template = Resources.Load<PointerClickSounds>("interface/Button72")!;
        // Set before the copy is made, so that the button starts with this clip.
        template.settings = new() { clickSound = new() { length = 0.1f } };
        var button = SceneObject.Copy(template).GetComponent<Button>()!;
        var sound = button.GetComponent<AudioSource>()!;
        button.onClicked += () => button.interactable = false;
        // The tuple is evaluated from left to right, so the second call meets a button that is
        // already off.
        Assert.That((IsHeard(), IsHeard()), Is.EqualTo((true, false)), "the first click switches it off");

        bool IsHeard()
        {
            // Without this the first click's sound could still be playing and count for the
            // second.
            sound.Stop();
            Pointer.Send<IPointerClick>(button.sceneObject, new(), static (handler, pointer) => handler.OnPointerClick(pointer));
            return sound.isPlaying;
        }
    }

    [Test]
    public void AButtonBlinksUntilItsSpriteIsReplaced()
    {
        var swapper = Open("template Panel sizeDelta=(9, 9)\n  + Image\n  + Button\n  + ButtonSpriteSwapper swapInterval=0.4")
            .GetComponent<ButtonSpriteSwapper>()!;
        var image = swapper.GetComponent<Image>()!;
        swapper.swapSprite = new();
        var lit = "";
        for (int i = 0; i < 6; i++)
        {
            // An interval of 0.4 s ends on the second frame of 0.25 s, so a sprite lasts two
            // frames.
            RunFrames(1, seconds: 0.25);
            lit += image.sprite == swapper.swapSprite ? "*" : ".";
        }
        var other = image.sprite = new();
        // One second is longer than two intervals, so a button still blinking would have replaced
        // the sprite.
        RunFrames(4, seconds: 0.25);
        Assert.That((lit, image.sprite), Is.EqualTo(("**..**", other)));
    }

    [Test]
    public void ASingleClickButtonWorksOnce()
    {
        var button = Open(
                "template Panel sizeDelta=(9, 9)\n  + SingleClickButton\n  Label\n    + SingleClickButtonText text=\"1\" clickedText=\"...\""
            )
            .GetComponent<SingleClickButton>()!;
        var label = Child(button.transform, "Label").GetComponent<Text>()!;
        int clicks = 0;
        button.onClicked += () => clicks++;
        button.OnPointerClick(new());
        button.OnPointerClick(new());
        Assert.That((clicks, button.interactable, label.text), Is.EqualTo((1, false, "...")));
        // Clearing the flag also switches the button on again and brings back the first label.
        button.hasBeenClicked = false;
        Assert.That((button.interactable, label.text), Is.EqualTo((true, "1")));

        button.interactable = false;
        button.OnPointerClick(new());
        Assert.That((clicks, button.hasBeenClicked), Is.EqualTo((1, false)), "a click on a button that is off is none");
    }
}
