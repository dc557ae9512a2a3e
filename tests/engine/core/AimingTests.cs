/*
 * Checks the equation solvers and the code that aims a projectile at a moving target. Coefficients
 * go from the highest power down, and a negative result of SolveQuartic or
 * CalculateIntersectionTime stands for no solution. The aiming test has no table of expected
 * times: it moves target and projectile for the time found and checks that they meet.
 */
using System.Numerics;

namespace Tests.Core;

public sealed class AimingTests
{
    /// <summary>
    /// The first is (x - 1)(x - 2)(x - 3)(x - 4). The third is (x^2 - 4)(x^2 + 1), with the real
    /// roots 2 and -2, of which 2 counts. Leading zeros lower the degree, down to the line -2x + 4.
    /// </summary>
    [TestCase(1, -10, 35, -50, 24, 1f, TestName = "1, 2, 3 and 4")]
    [TestCase(1, 10, 35, 50, 24, null, TestName = "only negative ones")]
    [TestCase(1, 0, -3, 0, -4, 2f, TestName = "without odd terms")]
    [TestCase(1, 0, 5, 0, 4, null, TestName = "none")]
    [TestCase(0, 1, -6, 11, -6, 1f, TestName = "of a cubic")]
    [TestCase(0, 1, 0, 0, -8, 2f, TestName = "the only one of a cubic")]
    [TestCase(0, 0, 1, -5, 6, 2f, TestName = "of a quadratic")]
    [TestCase(0, 0, 0, -2, 4, 2f, TestName = "of a line")]
    public void SolveQuarticReturnsTheLowestNonNegativeRoot(float a, float b, float c, float d, float e, float? expected)
    {
        float root = Polynomial.SolveQuartic(a, b, c, d, e);
        if (expected == null)
            Assert.That(root, Is.Negative);
        else
            Assert.That(root, Is.EqualTo(expected).Within(1e-3f));
    }

    /// <summary>
    /// The larger root comes first. A double root, or the only root of a line such as 2x + 4, fills
    /// both results. Without a real root the solver returns false and -1 twice.
    /// </summary>
    [TestCase(1, -2, 1, true, 1, 1), TestCase(1, 0, 1, false, -1, -1), TestCase(0, 2, 4, true, -2, -2), TestCase(1, -5, 6, true, 3, 2)]
    public void BothQuadraticSolversFindBothRoots(float a, float b, float c, bool solved, float first, float second)
    {
        Assert.That(
            (Quadratic.Solve(a, b, c, out float result0, out float result1), result0, result1),
            Is.EqualTo((solved, first, second))
        );
        Assert.That((Polynomial.SolveQuadratic(a, b, c, out result0, out result1), result0, result1), Is.EqualTo((solved, first, second)));
        // This form returns the smaller root even if it is negative, so -2 for 2x + 4.
        Assert.That(Polynomial.SolveQuadratic(a, b, c), Is.EqualTo(Math.Min(first, second)));
    }

    /// <summary>Whatever the target's velocity, the projectile meets it.</summary>
    [Test]
    public void AnAimedShotMeetsItsMovingTarget(
        [Values(3, 10, 30)] float distance,
        [Values(0, 2)] float acceleration,
        [Values(-5, -2, 0, 2, 4)] float across,
        [Values(-5, -3, 0)] float towards
    )
    {
        const float speed = 5;
        Vector3 origin = new(1, 2, 0),
            target = origin + new Vector3(distance, 0, 0),
            velocity = new(towards, across, 0);
        float time = ProjectileIntersection.CalculateIntersectionTime(origin, target, velocity, Vector3.Zero, speed, acceleration);
        // A target moving sideways at 5 stays out of reach, since distance^2 + (5t)^2 = (5t)^2 has
        // no solution.
        if (acceleration == 0 && towards == 0 && Math.Abs(across) == speed)
        {
            Assert.That(time, Is.Negative, "as fast as the projectile, and not coming nearer");
            return;
        }
        // With distance 10, across 4, towards 0 and no acceleration, time is 10 / 3. The
        // projectile flies 16.67, and the way is (10, 13.33), which is 16.67 long too.
        float flown = speed * time + acceleration * time * time / 2;
        Vector3 way = target + velocity * time - origin;
        Assert.That(time, Is.Positive);
        Assert.That(flown, Is.EqualTo(way.Length()).Within(0.02f));
        Vector2 aim = ProjectileIntersection.CalculateAimDirection(origin, target, velocity, Vector3.Zero, speed, acceleration);
        // Scaled by the length of the way, the aim must end at the meeting point, which checks its
        // direction and its unit length together.
        Assert.That(Vector2.Distance(aim * way.Length(), way.AsVector2()), Is.LessThan(0.02f));
    }
}
