/*
 * Lays out text without a font and checks what reaches the painter. Draw opens a panel of 100 by
 * 60, sets the words on its Text and has the canvas paint into a RecordingPainter, whose runs
 * carry letters, start and size. The fitting test reads rectangles instead, which must follow the
 * text without a frame in between.
 */
using System.Numerics;

namespace Tests.OfUi;

/// <summary>Without a font every character is half as wide as high: here 10 wide, in lines 26 high.</summary>
public sealed class TextTests : UiTest
{
    /// <summary>
    /// A line holds ten characters and the height two lines. A bar parts two runs: a new line, a
    /// new style or the ellipsis. A rocket counts as two characters, so "Al", three rockets and the
    /// ellipsis make nine, and a fourth rocket would make eleven.
    /// </summary>
    [TestCase("wrap=true", "one two three", "one two|three")]
    [TestCase("wrap=true", "one\ntwo three", "one|two three")]
    [TestCase("wrap=true", "extraordinary", "extraordin|ary")]
    [TestCase("wrap=true ellipsis=true", "one two three four five six", "one two|three fou|…")]
    [TestCase("ellipsis=true", "Pepperpot the Great", "Pepperpot|…")]
    [TestCase("ellipsis=true", "Al🚀🚀🚀🚀🚀🚀", "Al🚀🚀🚀|…")]
    [TestCase("", "Pepperpot the Great", "Pepperpot the Great")]
    [TestCase("rich=true", "a <b>b</b> <c> <color=#ff0000>d</color>", "a |b| <c> |d")]
    [TestCase("", "<b>Hazel</b>", "<b>Hazel</b>")]
    public void TextIsWrappedCutAndParsedIntoRuns(string fields, string words, string runs) =>
        Assert.That(string.Join('|', Draw($"{fields} fontSize=20", words).Select(run => run.letters)), Is.EqualTo(runs));

    [Test]
    public void LinesAreCentredOnTheirCapitals()
    {
        // The right edge is at 50, so seven characters start at 50 - 70 = -20.
        var lines = Draw("fontSize=20 wrap=true alignment=Right", "one two three");
        float capitals = 20 * 0.714f;
        Assert.That(lines[0].start, Is.EqualTo(new Vector2(-20, 13 - capitals / 2)));
        Assert.That(lines[1].start, Is.EqualTo(new Vector2(0, -13 - capitals / 2)));
        // Twelve characters are 6 times the font size wide: 16 gives 96, 17 would give 102.
        Assert.That(Draw("fontSize=20 smallestFontSize=10", "twelve wide!")[0].size, Is.EqualTo(16), "shrunk until it fits");
    }

    [Test]
    public void ARectangleCanFitItsText()
    {
        var panel = Open(
            """
            template Panel sizeDelta=(0, 0)
              + LayoutGroup fit=true spacing=5
              Icon sizeDelta=(20, 20)
              Words sizeDelta=(0, 26)
                + Text text="JOIN" fontSize=20 fit=true
            """
        );
        Assert.That(panel.rect.size, Is.EqualTo(new Vector2(65, 26)));
        Child(panel, "Words").GetComponent<Text>()!.text = "JOIN IN";
        // The longer text is 70 wide, and 20 + 5 + 70 = 95.
        Assert.That((panel.rect.width, Child(panel, "Icon").anchoredPosition.X), Is.EqualTo((95, 10)));
    }

    private static List<Painted> Draw(string fields, string words)
    {
        var panel = Open($"template Panel sizeDelta=(100, 60)\n  + Text {fields}");
        panel.GetComponent<Text>()!.text = words;
        var painter = new RecordingPainter();
        panel.GetComponentInParent<Canvas>()!.Draw(painter);
        return painter.texts;
    }
}
