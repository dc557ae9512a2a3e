/*
 * Checks where ButtonParticle has moved the button's first child after a given number of frames,
 * counted at 64 a second.
 */
using System.Numerics;

namespace Tests.OfUi;

public sealed class ButtonEffectTests : UiTest
{
    private const string panel = """
        template Spark
        template Panel      sizeDelta=(300, 100)
          + Button
          + ButtonParticle  buttonArea=(-20, -10, 40, 20)  particleTemplate=Spark  effectDuration=1  effectDelay=1
        """;

    /// <summary>
    /// The path runs clockwise round 40 by 20 from the top left: after a second's rest, a quarter
    /// second covers 30 of the 120, from (-20, 10) to (10, 10).
    /// </summary>
    [TestCase(0.5, -20, 10)]
    [TestCase(1.25, 10, 10)]
    [TestCase(1.5, 20, -10)]
    [TestCase(2.5, -20, 10)]
    public void TheParticleRestsAndThenRunsRoundTheButton(double time, float x, float y)
    {
        var button = Open(panel);
        RunFrames(count: (int)(time * 64));
        var place = button.GetChild(0).localPosition;
        Assert.That(Vector2.Distance(place.AsVector2(), new(x, y)), Is.LessThan(0.01f), $"{place}");
    }

    [Test]
    public void WithoutACycleTheParticleRests()
    {
        var button = Open(panel.Replace("effectDuration=1  effectDelay=1", "effectDuration=0"));
        RunFrames(count: 3);
        Assert.That(button.GetChild(0).localPosition, Is.EqualTo(new Vector3(-20, 10, 0)));
    }
}
