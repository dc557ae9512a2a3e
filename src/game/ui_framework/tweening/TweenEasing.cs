/*
 * Computes easing curves as pure functions of the elapsed time t and the duration d, without
 * shared state. Most first form the share u = t / d, so d must not be zero. The EaseIn forms start
 * slowly, the EaseOut forms are their mirror image, and the EaseInOut forms join a half-sized copy
 * of each at the middle, where w = t / (d * 0.5) passes 1 on its way from 0 to 2.
 * SerializedTweenEasing lists these methods in its table.
 */
namespace Game;

/// <summary>An easing function: the progress after t of d seconds, usually from 0 to 1.</summary>
public delegate float EaseFunction(float t, float d);

/// <summary>Easing functions. Most lead from 0 at the start to 1 at the end; some leave this range in between.</summary>
public static class TweenEasing
{
    public static class Linear
    {
        public static float EaseNone(float t, float d) => t / d;

        /// <summary>Oscillates around the start value and ends there, so it ends at 0.</summary>
        public static float Punch(float t, float d)
        {
            // A sine with a period of 0.3 of the duration, which fades by 2^(-10u). At u = 0.075
            // the sine is at its first crest and the result is about 0.59. Without the check for u
            // == 1 it would end near 0.0008 instead of 0.
            float u = t / d;
            return t == 0 || u == 1 ? 0 : MathF.Pow(2, -10 * u) * MathF.Sin(u * MathF.Tau / 0.3f);
        }
    }

    public static class Quadratic
    {
        public static float EaseIn(float t, float d) => t / d * (t / d);

        /// <summary>
        /// The parabola with its top at u = 1: u = 0.5 gives -0.5 * -1.5 = 0.75.
        /// </summary>
        public static float EaseOut(float t, float d) => -(t / d) * (t / d - 2);

        public static float EaseInOut(float t, float d)
        {
            // Both branches give 0.5 at w = 1, so the curve has no jump. In the second half, w =
            // 1.5 gives v = 0.5 and the result 0.875.
            float w = t / (d * 0.5f),
                v = w - 1;
            return w < 1 ? 0.5f * w * w : -0.5f * (v * (v - 2) - 1);
        }
    }

    public static class Cubic
    {
        public static float EaseIn(float t, float d) => Cube(t / d);

        /// <summary>
        /// The cube runs from -1 to 0 and is lifted by 1: u = 0.5 gives -0.125 + 1 = 0.875.
        /// </summary>
        public static float EaseOut(float t, float d) => Cube(t / d - 1) + 1;

        public static float EaseInOut(float t, float d)
        {
            float w = t / (d * 0.5f);
            return w < 1 ? 0.5f * Cube(w) : 0.5f * (Cube(w - 2) + 2);
        }

        private static float Cube(float x) => x * x * x;
    }

    public static class Quartic
    {
        public static float EaseIn(float t, float d) => Fourth(t / d);

        /// <summary>
        /// An even power loses the sign of u - 1, so the result is negated here, unlike in Cubic
        /// and Quintic: u = 0.5 gives -(0.0625 - 1) = 0.9375.
        /// </summary>
        public static float EaseOut(float t, float d) => -(Fourth(t / d - 1) - 1);

        public static float EaseInOut(float t, float d)
        {
            // The second half uses w - 2, which runs from -1 to 0: w = 1.5 gives -0.5 * (0.0625 -
            // 2) = 0.96875.
            float w = t / (d * 0.5f);
            return w < 1 ? 0.5f * Fourth(w) : -0.5f * (Fourth(w - 2) - 2);
        }

        private static float Fourth(float x) => x * x * x * x;
    }

    public static class Quintic
    {
        public static float EaseIn(float t, float d) => Fifth(t / d);

        public static float EaseOut(float t, float d) => Fifth(t / d - 1) + 1;

        public static float EaseInOut(float t, float d)
        {
            float w = t / (d * 0.5f);
            return w < 1 ? 0.5f * Fifth(w) : 0.5f * (Fifth(w - 2) + 2);
        }

        private static float Fifth(float x) => x * x * x * x * x;
    }

    public static class Sinusoidal
    {
        public static float EaseIn(float t, float d) => 1 - MathF.Cos(t / d * (MathF.PI / 2));

        public static float EaseOut(float t, float d) => MathF.Sin(t / d * (MathF.PI / 2));

        /// <summary>
        /// Half a cosine wave, turned over and scaled to 0 to 1; the middle gives -0.5 * (0 - 1) =
        /// 0.5.
        /// </summary>
        public static float EaseInOut(float t, float d) => -0.5f * (MathF.Cos(t * MathF.PI / d) - 1);
    }

    public static class Exponential
    {
        /// <summary>
        /// The power is still about 0.001 at the start, so t == 0 is set to exactly 0.
        /// </summary>
        public static float EaseIn(float t, float d) => t == 0 ? 0 : MathF.Pow(2, 10 * (t / d - 1));

        /// <summary>
        /// The power never reaches 0, so without the check the end would be about 0.999.
        /// </summary>
        public static float EaseOut(float t, float d) => t == d ? 1 : 1 - MathF.Pow(2, -10 * t / d);

        public static float EaseInOut(float t, float d)
        {
            // The formulas give about 0.0005 and 0.9995 at the ends, so both ends are set exactly.
            if (t == 0)
                return 0;
            if (t == d)
                return 1;
            float w = t / (d * 0.5f);
            return w < 1 ? 0.5f * MathF.Pow(2, 10 * (w - 1)) : 0.5f * (2 - MathF.Pow(2, -10 * (w - 1)));
        }
    }

    public static class Circular
    {
        /// <summary>
        /// Needs t between 0 and d, since Height gives NaN for x beyond -1 or 1. For u = 0.6 the
        /// height is 0.8 and the result 0.2.
        /// </summary>
        public static float EaseIn(float t, float d) => 1 - Height(t / d);

        public static float EaseOut(float t, float d) => Height(t / d - 1);

        public static float EaseInOut(float t, float d)
        {
            float w = t / (d * 0.5f);
            return w < 1 ? -0.5f * (Height(w) - 1) : 0.5f * (Height(w - 2) + 1);
        }

        /// <summary>The height of the unit circle at x.</summary>
        private static float Height(float x) => MathF.Sqrt(1 - x * x);
    }

    /// <summary>Pulls back before it starts, or overshoots the end and returns.</summary>
    public static class Back
    {
        /// <summary>
        /// Makes the curve leave the range by about 0.1: EaseIn is lowest near u = 0.42.
        /// </summary>
        private const float overshoot = 1.70158f;
        /// <summary>
        /// 1.525 times the other constant. EaseInOut halves its result, and the larger value keeps
        /// the dip at about 0.1.
        /// </summary>
        private const float overshootOfBoth = 2.5949094f;

        /// <summary>
        /// Negative until u is about 0.63, where the bracket changes its sign.
        /// </summary>
        public static float EaseIn(float t, float d)
        {
            float u = t / d;
            return u * u * ((overshoot + 1) * u - overshoot);
        }

        public static float EaseOut(float t, float d)
        {
            float v = t / d - 1;
            return v * v * ((overshoot + 1) * v + overshoot) + 1;
        }

        public static float EaseInOut(float t, float d)
        {
            float w = t / (d * 0.5f),
                v = w - 2;
            return w < 1
                ? 0.5f * (w * w * ((overshootOfBoth + 1) * w - overshootOfBoth))
                : 0.5f * (v * v * ((overshootOfBoth + 1) * v + overshootOfBoth) + 2);
        }
    }

    /// <summary>Oscillates like a spring before it starts, or after it arrives.</summary>
    public static class Elastic
    {
        private const float period = 0.3f; // both as a fraction of the duration
        private const float periodOfBoth = 0.45000002f;

        public static float EaseIn(float t, float d)
        {
            // Swing(0) is -1, so the negated product rises to 1 at the end.
            float u = t / d;
            return t == 0 ? 0
                : u == 1 ? 1
                : -(MathF.Pow(2, 10 * (u - 1)) * Swing(u - 1, d, period));
        }

        public static float EaseOut(float t, float d)
        {
            // Starts at 1 * -1 + 1 = 0. At u = 0.15 Swing is 1 and the result is 2^-1.5 + 1, about
            // 1.35, which is beyond the target.
            float u = t / d;
            return t == 0 ? 0
                : u == 1 ? 1
                : MathF.Pow(2, -10 * u) * Swing(u, d, period) + 1;
        }

        public static float EaseInOut(float t, float d)
        {
            // v counts in halves of the duration, from -1 to 1, so a period of 0.45 lasts 0.225 of
            // d.
            float w = t / (d * 0.5f),
                v = w - 1;
            if (t == 0)
                return 0;
            if (w == 2)
                return 1;
            return w < 1
                ? -0.5f * (MathF.Pow(2, 10 * v) * Swing(v, d, periodOfBoth))
                : MathF.Pow(2, -10 * v) * Swing(v, d, periodOfBoth) * 0.5f + 1;
        }

        /// <summary>
        /// A sine moved by a quarter period, so that it is -1 at share 0. The factor d cancels out,
        /// up to rounding.
        /// </summary>
        private static float Swing(float share, float d, float period)
        {
            float p = period * d;
            return MathF.Sin((share * d - p * 0.25f) * MathF.Tau / p);
        }
    }

    /// <summary>Arrives like a dropped ball, with ever smaller bounces.</summary>
    public static class Bounce
    {
        /// <summary>
        /// EaseOut played backwards and turned over, so the small bounces come first.
        /// </summary>
        public static float EaseIn(float t, float d) => 1 - EaseOut(d - t, d);

        public static float EaseOut(float t, float d)
        {
            // Four parabolas, which meet at 1 where the ball touches the ground: at u = 1 / 2.75
            // the first gives 7.5625 / 7.5625 = 1. The second dips to 0.75 at its middle, the
            // later ones less.
            float u = t / d;
            return (double)u switch
            {
                < 1 / 2.75 => Jump(u, 0),
                < 2 / 2.75 => Jump(u - 1.5f / 2.75f, 0.75f),
                < 2.5 / 2.75 => Jump(u - 2.25f / 2.75f, 0.9375f),
                _ => Jump(u - 2.625f / 2.75f, 0.984375f),
            };
        }

        /// <summary>
        /// Each half runs a whole curve at double speed and half height: t = 0.75d gives EaseOut at
        /// 0.5d, about 0.766, and so about 0.883.
        /// </summary>
        public static float EaseInOut(float t, float d) => t < d * 0.5f ? EaseIn(t * 2, d) * 0.5f : EaseOut(t * 2 - d, d) * 0.5f + 0.5f;

        /// <summary>
        /// fromTop is the distance in u from the middle of the bounce, and top the value there.
        /// </summary>
        private static float Jump(float fromTop, float top) => 7.5625f * fromTop * fromTop + top;
    }
}
