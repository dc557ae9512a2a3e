/*
 * Checks the curves that SerializedTweenEasing picks for a function and a type, first at single
 * points, then at both ends for each pair of enum values. The last test writes tween settings
 * through a BitWriter and reads them back from the same buffer.
 */
using Game;

namespace Tests.OfUi;

public sealed class EasingTests
{
    /// <summary>
    /// Time is a share of the whole, passed as time * 2 out of a duration of 2, so a curve that
    /// forgets to divide by the duration fails. Cubic EaseInOut at 0.25 gives 4 * 0.25³ = 0.0625.
    /// The last case casts undefined enum values and expects the sinusoidal EaseInOut result.
    /// </summary>
    [TestCase(EasingFunction.Linear, EasingType.EaseOut, 0.25f, 0.25f)]
    [TestCase(EasingFunction.Quadratic, EasingType.EaseOut, 0.5f, 0.75f)]
    [TestCase(EasingFunction.Cubic, EasingType.EaseInOut, 0.25f, 0.0625f)]
    [TestCase(EasingFunction.Cubic, EasingType.EaseInOut, 0.75f, 0.9375f)]
    [TestCase(EasingFunction.Quartic, EasingType.EaseIn, 0.5f, 0.0625f)]
    [TestCase(EasingFunction.Quintic, EasingType.EaseOut, 0.5f, 0.96875f)]
    [TestCase(EasingFunction.Sinusoidal, EasingType.EaseInOut, 0.25f, 0.14644662f)]
    [TestCase(EasingFunction.Exponential, EasingType.EaseIn, 0.5f, 0.03125f)]
    [TestCase(EasingFunction.Circular, EasingType.EaseOut, 0.4f, 0.8f)]
    [TestCase(EasingFunction.Back, EasingType.EaseIn, 0.5f, -0.0876975f)]
    [TestCase(EasingFunction.Elastic, EasingType.EaseOut, 0.3f, 0.875f)]
    [TestCase(EasingFunction.Bounce, EasingType.EaseOut, 0.5f, 0.765625f)]
    [TestCase(EasingFunction.Punch, EasingType.EaseIn, 0.075f, 0.5946036f)]
    [TestCase((EasingFunction)200, (EasingType)5, 0.25f, 0.14644662f)]
    public void EasingCurvesHaveTheirExactShape(EasingFunction function, EasingType type, float time, float expected) =>
        Assert.That(new SerializedTweenEasing(function, type).function(time * 2, 2), Is.EqualTo(expected).Within(0.00001f));

    [Test]
    public void EasingCurvesStartAndEndAtTheRightValues([Values] EasingFunction function, [Values] EasingType type)
    {
        // Punch swings out and returns, so it ends at 0 where the others end at 1.
        var ease = new SerializedTweenEasing(function, type).function;
        float end = function == EasingFunction.Punch ? 0 : 1;
        Assert.That(
            (ease(0, 0.7f), ease(0.7f, 0.7f)),
            Is.EqualTo((0f, end))
                .Using<(float, float)>(
                    static (some, other) => MathF.Abs(some.Item1 - other.Item1) < 0.001f && MathF.Abs(some.Item2 - other.Item2) < 0.001f
                )
        );
        Assert.That(new SerializedTweenEasing(function, type).function, Is.SameAs(ease), "nobody makes a second one");
    }

    [Test]
    public void SerializedTweenSettingsTakeFifteenBytes()
    {
        var settings = new SerializedTweenSettings
        {
            easing = new(EasingFunction.Back, EasingType.EaseOut),
            duration = 0.25f,
            relative = true,
        };
        var writer = new BitWriter(15);
        settings.Serialize(writer);
        // The first two bytes hold the easing, and 0000803E is 0.25f in little-endian order. The
        // relative flag is not written, so it reads back as false.
        Assert.That(Convert.ToHexString(writer.buffer), Is.EqualTo("03010000803E000000000000000000"));
        var read = new SerializedTweenSettings(new BitReader(writer.buffer));
        Assert.That((read.easing, read.duration, read.relative), Is.EqualTo((settings.easing, settings.duration, false)));
    }
}
