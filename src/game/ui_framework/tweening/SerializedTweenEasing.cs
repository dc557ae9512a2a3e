/*
 * Stores an easing as two enum values and turns the pair into a shared delegate of TweenEasing.
 * The numeric values of both enums index the table of functions, and they are also what the
 * BitWriter constructor counterpart writes, one byte each. Reading and writing use the same order,
 * function first.
 */
namespace Game;

/// <summary>
/// The order must match the rows of the table below, and a changed order also changes the meaning
/// of bytes already written.
/// </summary>
public enum EasingFunction
{
    Linear,
    Punch,
    Quadratic,
    Back,
    Bounce,
    Circular,
    Cubic,
    Elastic,
    Exponential,
    Quartic,
    Quintic,
    Sinusoidal,
}

/// <summary>
/// The value picks the column in a row of the table.
/// </summary>
public enum EasingType
{
    EaseIn,
    EaseOut,
    EaseInOut,
}

/// <summary>An easing function of <see cref="TweenEasing"/>, which sheets write as (Back, EaseOut).</summary>
public readonly record struct SerializedTweenEasing(EasingFunction easingFunction, EasingType easingType)
{
    // Indexed by function and type. The delegates are shared, so that starting a tween allocates none.
    private static readonly EaseFunction[][] _functions =
    [
        [TweenEasing.Linear.EaseNone],
        [TweenEasing.Linear.Punch],
        [TweenEasing.Quadratic.EaseIn, TweenEasing.Quadratic.EaseOut, TweenEasing.Quadratic.EaseInOut],
        [TweenEasing.Back.EaseIn, TweenEasing.Back.EaseOut, TweenEasing.Back.EaseInOut],
        [TweenEasing.Bounce.EaseIn, TweenEasing.Bounce.EaseOut, TweenEasing.Bounce.EaseInOut],
        [TweenEasing.Circular.EaseIn, TweenEasing.Circular.EaseOut, TweenEasing.Circular.EaseInOut],
        [TweenEasing.Cubic.EaseIn, TweenEasing.Cubic.EaseOut, TweenEasing.Cubic.EaseInOut],
        [TweenEasing.Elastic.EaseIn, TweenEasing.Elastic.EaseOut, TweenEasing.Elastic.EaseInOut],
        [TweenEasing.Exponential.EaseIn, TweenEasing.Exponential.EaseOut, TweenEasing.Exponential.EaseInOut],
        [TweenEasing.Quartic.EaseIn, TweenEasing.Quartic.EaseOut, TweenEasing.Quartic.EaseInOut],
        [TweenEasing.Quintic.EaseIn, TweenEasing.Quintic.EaseOut, TweenEasing.Quintic.EaseInOut],
        [TweenEasing.Sinusoidal.EaseIn, TweenEasing.Sinusoidal.EaseOut, TweenEasing.Sinusoidal.EaseInOut],
    ];

    /// <summary>Values outside of the enums give the last function, or its last type.</summary>
    public EaseFunction function
    {
        get
        {
            // The casts to uint turn negative values into huge ones, so one Min covers both ends:
            // 200 and -1 both give row 11, Sinusoidal.
            var types = _functions[Math.Min((uint)easingFunction, (uint)_functions.Length - 1)];
            // The rows of Linear and Punch hold one delegate, so there the type has no effect.
            return types[Math.Min((uint)easingType, (uint)types.Length - 1)];
        }
    }

    public SerializedTweenEasing(BitReader reader)
        : this((EasingFunction)reader.ReadByte(), (EasingType)reader.ReadByte()) { }

    public void Serialize(BitWriter writer)
    {
        writer.Write((byte)easingFunction);
        writer.Write((byte)easingType);
    }
}
