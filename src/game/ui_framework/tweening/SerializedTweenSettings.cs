/*
 * Holds the settings of a tween and starts tweens from them. Each starting method passes the
 * duration, the summed delay and the easing delegate to the Tweening method of the same name, then
 * lets SetUp add loops, curve and callback, and returns a reference with which the caller can stop
 * the tween. The settings are only read while a tween is started, so one instance can serve many
 * tweens. The constructor with a reader and Serialize form a pair and must keep the same order of
 * fields.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// The easing, duration, delay and loops of a tween, as content sets them. The caller gives the object and the target
/// value.
/// </summary>
public sealed class SerializedTweenSettings
{
    /// <summary>
    /// The default value is Linear with EaseIn, which gives TweenEasing.Linear.EaseNone.
    /// </summary>
    public SerializedTweenEasing easing;
    public float duration;
    public float delay;

    /// <summary>Target values are offsets from the start value.</summary>
    public bool relative;
    /// <summary>
    /// With None, loopCount is ignored.
    /// </summary>
    public Tweening.LoopType loopType;
    public int loopCount;
    /// <summary>
    /// Must be set for animationCurve to take effect; a curve alone changes nothing.
    /// </summary>
    public bool useAnimationCurve;
    public AnimationCurve? animationCurve;

    public SerializedTweenSettings() { }

    /// <summary>
    /// Leaves relative and useAnimationCurve false and the curve null, because Serialize does not
    /// write them.
    /// </summary>
    public SerializedTweenSettings(BitReader reader)
    {
        // Takes two bytes, and the reads after it rely on that position.
        easing = new(reader);
        duration = reader.ReadFloat();
        delay = reader.ReadFloat();
        loopType = (Tweening.LoopType)reader.ReadByte();
        loopCount = reader.ReadInt();
    }

    /// <summary>Writes everything but the relative flag and the curve.</summary>
    public void Serialize(BitWriter writer)
    {
        // The order and the widths must match the reading constructor, or the values after a
        // mismatch are read from the wrong place.
        easing.Serialize(writer);
        writer.Write(duration);
        writer.Write(delay);
        writer.Write((byte)loopType);
        writer.Write(loopCount);
    }

    /// <summary>
    /// Takes the relative flag from the isRelative argument and does not read the relative field,
    /// unlike LocalPositionTo.
    /// </summary>
    public Tweening.TweenReference PositionTo(
        Transform transform,
        Vector3 position,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false,
        bool isRelative = false
    ) =>
        SetUp(
                Tweening.PositionTo(transform, duration, position, delay + additionalDelay, easing.function, isRelative, ignoreTimescale),
                callback
            )
            .GetReference();

    /// <summary>
    /// Reads the relative field: when it is set, position is an offset from the start. The delays
    /// add up, so a delay of 0.5 and an additionalDelay of 0.2 start the tween after 0.7.
    /// </summary>
    public Tweening.TweenReference LocalPositionTo(
        Transform transform,
        Vector3 position,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false
    ) =>
        SetUp(
                Tweening.LocalPositionTo(
                    transform,
                    duration,
                    position,
                    delay + additionalDelay,
                    easing.function,
                    relative,
                    ignoreTimescale
                ),
                callback
            )
            .GetReference();

    /// <summary>
    /// The angles go to Tweening as Euler angles, and as an offset when relative is set.
    /// </summary>
    public Tweening.TweenReference RotationTo(
        Transform transform,
        Vector3 euler,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false
    ) =>
        SetUp(
                Tweening.RotationTo(transform, duration, euler, delay + additionalDelay, easing.function, relative, ignoreTimescale),
                callback
            )
            .GetReference();

    public Tweening.TweenReference LocalRotationTo(
        Transform transform,
        Vector3 euler,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false
    ) =>
        SetUp(
                Tweening.LocalRotationTo(transform, duration, euler, delay + additionalDelay, easing.function, relative, ignoreTimescale),
                callback
            )
            .GetReference();

    public Tweening.TweenReference ScaleTo(
        Transform transform,
        Vector3 scale,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false
    ) =>
        SetUp(Tweening.ScaleTo(transform, duration, scale, delay + additionalDelay, easing.function, relative, ignoreTimescale), callback)
            .GetReference();

    /// <summary>
    /// There is no target value, so relative plays no part; the action receives the transform and a
    /// number with which it sets the value itself, as TweenVisibleGraphicBase does with a colour.
    /// </summary>
    public Tweening.TweenReference CustomAction(
        Transform transform,
        Action<Transform, float> action,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false
    ) =>
        SetUp(Tweening.CustomAction(transform, duration, action, delay + additionalDelay, easing.function, ignoreTimescale), callback)
            .GetReference();

    /// <summary>
    /// The target comes from the rect settings, and the relative field is not passed on.
    /// </summary>
    public Tweening.TweenReference RectTweenTo(
        RectTransform transform,
        TweeningRectSettings settings,
        Action? callback = null,
        float additionalDelay = 0,
        bool ignoreTimescale = false
    ) =>
        SetUp(Tweening.RectTweenTo(transform, duration, settings, delay + additionalDelay, easing.function, ignoreTimescale), callback)
            .GetReference();

    /// <summary>Never relative.</summary>
    public Tweening.PhysicsTweenReference PhysicsPositionTo(
        Body rigidbody,
        Vector3 position,
        Action? callback = null,
        float additionalDelay = 0
    ) =>
        SetUp(Tweening.PhysicsPositionTo(rigidbody, duration, position, delay + additionalDelay, easing.function), callback).GetReference();

    /// <summary>Always relative.</summary>
    public Tweening.PhysicsTweenReference PhysicsRotationTo(
        Body rigidbody,
        Vector3 euler,
        Action? callback = null,
        float additionalDelay = 0
    ) =>
        SetUp(
                Tweening.PhysicsRotationTo(rigidbody, duration, euler, delay + additionalDelay, easing.function, isRelativeTween: true),
                callback
            )
            .GetReference();

    /// <summary>
    /// The type parameters keep the concrete tween type, so that GetReference after it returns a
    /// TweenReference or a PhysicsTweenReference as fits the tween.
    /// </summary>
    private TTween SetUp<TTween, TTarget>(Tweening.TargetTween<TTween, TTarget> tween, Action? callback)
        where TTween : Tweening.TargetTween<TTween, TTarget>
        where TTarget : Component
    {
        if (loopType != Tweening.LoopType.None)
            tween.SetLoopType(loopType, loopCount);
        // The tween was already created with the easing delegate; the curve is handed over in
        // addition.
        if (useAnimationCurve)
            tween.SetAnimationCurve(animationCurve);
        return tween.SetCompletionHandler(callback);
    }
}
