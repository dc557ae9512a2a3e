/*
 * Pins down the arithmetic of small value types and helpers: ranges, 16-bit vectors, rounding,
 * easing, rectangles, gradients, and the classes that spread corrections or time over frames. Each
 * test stands alone and compares against numbers that can be worked out by hand.
 */
using System.Numerics;

namespace Tests.Core;

public sealed class ValueTests : EngineTest
{
    [Test]
    public void ARangeInterpolatesAndCombines()
    {
        var range = new FloatRange(2, 4);
        // At 1.5 the range 2 to 4 gives 2 + 1.5 * 2 = 5, clamped to 4. The value 5 lies at (5 - 2)
        // / 2 = 1.5, clamped to 1.
        Assert.That(
            (range.Lerp(1.5f), range.LerpUnclamped(1.5f), range.InverseLerp(5), range.InverseLerpUnclamped(5)),
            Is.EqualTo((4f, 5f, 1f, 1.5f))
        );
        // An empty range has no width to divide by, and the answer is 0.
        Assert.That(new FloatRange(3, 3).InverseLerp(7), Is.Zero);
        // Combining changes the range itself, taking the lower start and the higher end.
        range.Combine(new FloatRange(3, 9));
        Assert.That(range, Is.EqualTo(new FloatRange(2, 9)));
    }

    [Test]
    public void AShortVectorWrapsAt16Bits()
    {
        // 40000 - 65536 = -25536, and the sum below wraps in the same way.
        Assert.That(new ShortVector2(40000, -40000), Is.EqualTo(new ShortVector2(-25536, 25536)));
        Assert.That(new ShortVector2(32767, 0) + new ShortVector2(1, 0), Is.EqualTo(new ShortVector2(-32768, 0)));
        // The hash holds y in the upper 16 bits and x in the lower: 2 * 65536 + 1 = 131073. A
        // negative x fills the upper bits with ones, so -1 hides y altogether.
        Assert.That((new ShortVector2(-1, 5).GetHashCode(), new ShortVector2(1, 2).GetHashCode()), Is.EqualTo((-1, 131073)));
    }

    [Test]
    public void VectorsRoundHalfToEven()
    {
        Assert.That(new Vector2(2.5f, -2.5f).Round(), Is.EqualTo(new Vector2(2, -2)));
        // The argument 2 leads to steps of a quarter, not to two decimal places: 1.26 * 4 = 5.04,
        // and 5 / 4 = 1.25.
        Assert.That(new Vector2(1.26f, 0).Round(2), Is.EqualTo(new Vector2(1.25f, 0)));
        new Vector3(1.5f, 0.5f, -0.6f).RoundToInt(out int x, out int y, out int z);
        Assert.That((x, y, z), Is.EqualTo((2, 0, -1)));
    }

    [Test]
    public void ClampingAVectorKeepsItsDirection()
    {
        Assert.That(Vector2.Distance(new Vector2(3, 4).ClampMagnitude(2), new Vector2(1.2f, 1.6f)), Is.LessThan(1e-6f));
        // A zero vector has no direction to keep, so scaling it by its length would divide by
        // zero.
        Assert.That(Vector2.Zero.ClampMagnitude(2), Is.EqualTo(Vector2.Zero));
    }

    [TestCase(0, 0), TestCase(0.25f, 0.5f), TestCase(0.5f, 1), TestCase(1, 0)]
    public void APulseRisesAndFalls(float time, float height) =>
        Assert.That(InterpolationUtilities.EaseInOutLoop(time), Is.EqualTo(height));

    [Test]
    public void RectanglePositionsConvertToNormalizedOnes()
    {
        // With the pivot at the lower left corner, local positions run from (0, 0) to (200, 100).
        // On the way back, -5 lies outside and is clamped to 0, and 25 / 100 gives 0.25.
        var element = TestSheets.ReadCorrect("template Map sizeDelta=(200, 100) pivot=(0, 0)").Load<RectTransform>("Map")!;
        Assert.That(element.NormalizedToLocalPosition(new Vector2(0.5f, 1)), Is.EqualTo(new Vector2(100, 100)));
        Assert.That(element.rect.InverseNormalizePosition(new Vector2(-5, 25)), Is.EqualTo(new Vector2(0, 0.25f)));
    }

    [Test]
    public void AGradientFillsATextureByColumns()
    {
        var texture = new Texture { width = 3, height = 2 };
        // The three columns sample the gradient at 0, 0.5 and 1. Half of 255 is 127.5, which
        // becomes 128, and both rows are alike.
        new Gradient(new(0, Color.black), new(1, Color.white)).FillTexture(texture);
        Color32 black = new(0, 0, 0),
            grey = new(128, 128, 128),
            white = new(255, 255, 255);
        Assert.That(texture.pixels, Is.EqualTo([black, grey, white, black, grey, white]));
    }

    [Test]
    public void ACorrectionIsSpreadOverItsTime()
    {
        var corrector = new PositionCorrector(0.5f);
        corrector.UpdateCorrectionAmount(new Vector2(9, 9));
        corrector.GetPositionCorrection(0.1f);
        corrector.UpdateCorrectionAmount(Vector2.UnitX); // replaces the previous correction
        // A correction of 1 over 0.5 seconds moves 2 per second, so 0.4 in each step of 0.2. The
        // third step gets only the 0.2 that is left, and the fourth nothing.
        float[] steps = [.. Enumerable.Range(0, 4).Select(_ => corrector.GetPositionCorrection(0.2f).X)];
        Assert.That(steps, Is.EqualTo(new[] { 0.4f, 0.4f, 0.2f, 0 }).Within(1e-6f));
    }

    [Test]
    public void ALongFrameIsCutIntoEqualSteps()
    {
        var steps = new List<(double, float)>();
        var ticker = new FixedTimeTicker(0.02f, (start, length) => steps.Add((Math.Round(start, 4), length)));
        // Two whole steps of 0.02 fit into 0.05, so they are stretched to 0.025 each, and they
        // start at 1 - 0.05 = 0.95. The next tick is shorter than one step and calls nothing.
        ticker.Tick(1, 0.05f);
        ticker.Tick(2, 0.015f);
        Assert.That(steps, Is.EqualTo([(0.95, 0.025f), (0.975, 0.025f)]));
    }

    [Test]
    public void FramesAreCountedOverAnInterval()
    {
        var measurer = new FramerateMeasurer(1);
        double start = Time.realtime;
        // Only the third call lies beyond the interval of one second. Three frames in 1.5 seconds
        // make 500 milliseconds each.
        Assert.That(
            new[] { measurer.Update(start + 0.4), measurer.Update(start + 0.9), measurer.Update(start + 1.5) },
            Is.EqualTo([false, false, true])
        );
        Assert.That((measurer.fps, measurer.msec), Is.EqualTo((3f, 500f)).Within(1f));
    }
}
