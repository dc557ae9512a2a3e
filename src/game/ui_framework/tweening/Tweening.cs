/*
 * Hands out tweens and drives them. A static method takes an idle or new tween from the list for
 * its kind, and To, From or Call configures it and adds it to that list. OnUpdate advances the
 * transform and layout tweens, OnPhysicsStep the physics ones; a tween that ends goes back to the
 * pool of its list. When the component is removed, it stops what still runs without calling
 * completion handlers.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// Starts tweens: animations of position, rotation, scale, colour and layout. Tweens are pooled: configure one in the statement that starts
/// it, and keep only its TweenReference. All end with the scene. Today's game uses CustomAction, ScaleTo, LocalPositionTo and
/// LocalRotationTo; the other kinds complete the set.
/// </summary>
public sealed partial class Tweening : SingletonBehaviour<Tweening>
{
    /// <summary>
    /// Checked by TweenBase when a run reaches its duration. Loops come on top of the first run:
    /// PingPong with 1 loop goes there and back once, then completes.
    /// </summary>
    public enum LoopType
    {
        None,
        /// <summary>
        /// Writes the start value again before the next run, so a relative tween covers the same
        /// stretch each time instead of moving further on.
        /// </summary>
        RestartFromBeginning,
        PingPong,
    }

    /// <summary>Used when the caller gives no easing function.</summary>
    public static readonly EaseFunction defaultEaseFunction = TweenEasing.Quartic.EaseIn;

    // There is no instance while scenes unload: a tween that is started then never runs.
    private static TweenList tweens => instance.OrNull()?._tweens ?? new();
    /// <summary>
    /// The fallback is a new list on each access, so callers still get a usable tween object and
    /// need no null check.
    /// </summary>
    private static TweenList rectTweens => instance.OrNull()?._rectTweens ?? new();
    private static TweenList physicsTweens => instance.OrNull()?._physicsTweens ?? new();

    /// <summary>
    /// One list for each concrete tween class, because TweenList.Take casts whatever is idle to the
    /// requested type: a RectTween in the pool of _tweens would make Take&lt;Tween&gt; throw.
    /// </summary>
    private readonly TweenList _tweens = new();
    private readonly TweenList _rectTweens = new();
    private readonly TweenList _physicsTweens = new();

    protected override bool keepAcrossScenes => false;

    /// <summary>
    /// Ticked apart from the others, so that bodies move within the physics step and not between
    /// steps.
    /// </summary>
    protected override void OnPhysicsStep() => _physicsTweens.Tick();

    protected override void OnUpdate()
    {
        // A layout tween that a callback starts during the first tick gets its first step in this
        // same frame, since its list is ticked afterwards. A Tween started there is appended
        // behind the running loop and waits for the next frame.
        _tweens.Tick();
        _rectTweens.Tick();
    }

    protected override void OnRemove()
    {
        // Values stay where they are, and each tween drops its target and handlers as it is reset.
        foreach (var list in (TweenList[])[_tweens, _rectTweens, _physicsTweens])
            list.StopAll(complete: false);
        base.OnRemove();
    }

    // To: from the present value to the given one, or by the given offset if relative. Angles are in degrees and take
    // the shorter way round, unless relative.

    public static Tween PositionTo(
        Transform transform,
        float duration,
        Vector3 position,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .To(TweenedProperties.position, transform, duration, new(position, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// The start value is read in this call, not when the delay is over. If something else moves
    /// the transform during the delay, the first step puts it back on the path from the old start.
    /// </summary>
    public static Tween LocalPositionTo(
        Transform transform,
        float duration,
        Vector3 position,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .To(
                TweenedProperties.localPosition,
                transform,
                duration,
                new(position, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale
            );

    /// <summary>
    /// Each axis is wrapped by itself. With Y at 350, a target of 10 turns it forward by 20
    /// degrees; as a relative value, 10 takes it to 360.
    /// </summary>
    public static Tween RotationTo(
        Transform transform,
        float duration,
        Vector3 euler,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .To(TweenedProperties.rotation, transform, duration, new(euler, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// Nothing is written in this call, even with a duration of 0: the end value then appears at
    /// the first tick after the delay, or when the tween is stopped with "complete".
    /// </summary>
    public static Tween LocalRotationTo(
        Transform transform,
        float duration,
        Vector3 euler,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .To(TweenedProperties.localRotation, transform, duration, new(euler, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// A relative scale is added, not multiplied: from 2, a relative 0.5 leads to 2.5.
    /// </summary>
    public static Tween ScaleTo(
        Transform transform,
        float duration,
        Vector3 scale,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .To(TweenedProperties.scale, transform, duration, new(scale, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// Works on the material of the Renderer on the same object; for a Graphic, which has its own
    /// entry in TweenedProperties, this has no effect. A relative colour is added channel by
    /// channel, alpha included, so a red of 0.5 with an offset of 0.2 ends at 0.7.
    /// </summary>
    public static Tween ColorTo(
        Transform transform,
        float duration,
        Color color,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .To(
                TweenedProperties.materialColor,
                transform,
                duration,
                TweenedProperties.ToNumbers(color),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale
            );

    /// <summary>Calls the action each frame with the eased progress.</summary>
    public static Tween CustomAction(
        Transform transform,
        float duration,
        Action<Transform, float> action,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool ignoreTimescale = false
    ) => tweens.Take<Tween>().Call(action, transform, duration, delay, easeFunction, ignoreTimescale);

    /// <summary>
    /// Flags and targets are copied out of the settings in this call, so changing the settings
    /// later does not affect the running tween. Targets are absolute, as there is no relative mode
    /// here. StopAllTweens does not reach this list, so keep the reference if the tween may have to
    /// be stopped early.
    /// </summary>
    public static RectTween RectTweenTo(
        RectTransform transform,
        float duration,
        TweeningRectSettings settings,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool ignoreTimescale = false
    ) => rectTweens.Take<RectTween>().To(transform, duration, settings, delay, easeFunction, ignoreTimescale);

    /// <summary>
    /// Reads and writes the position of the body's transform, so it shares
    /// TweenedProperties.position with the ordinary tweens. It always runs on scaled time, hence no
    /// ignoreTimescale parameter.
    /// </summary>
    public static PhysicsTween PhysicsPositionTo(
        Body rigidbody,
        float duration,
        Vector3 position,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false
    ) =>
        physicsTweens
            .Take<PhysicsTween>()
            .To(
                TweenedProperties.position,
                rigidbody,
                duration,
                new(position, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale: false
            );

    /// <summary>
    /// The angles are those of the body's transform and are wrapped as in RotationTo; only the
    /// list, and with it the moment of the update, differs.
    /// </summary>
    public static PhysicsTween PhysicsRotationTo(
        Body rigidbody,
        float duration,
        Vector3 euler,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false
    ) =>
        physicsTweens
            .Take<PhysicsTween>()
            .To(
                TweenedProperties.rotation,
                rigidbody,
                duration,
                new(euler, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale: false
            );

    /// <summary>
    /// The action receives the body itself instead of its transform. It is not called while the
    /// delay runs, and the last call comes with the eased progress at the full duration.
    /// </summary>
    public static PhysicsTween PhysicsCustomAction(
        Body rigidbody,
        float duration,
        Action<Body, float> action,
        float delay = 0,
        EaseFunction? easeFunction = null
    ) => physicsTweens.Take<PhysicsTween>().Call(action, rigidbody, duration, delay, easeFunction, ignoreTimescale: false);

    // From: jumps to the given value at once, or by the given offset if relative, then tweens back.

    public static Tween PositionFrom(
        Transform transform,
        float duration,
        Vector3 position,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .From(TweenedProperties.position, transform, duration, new(position, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// The jump does not wait for the delay: with a delay of 1 second, the transform stays at the
    /// given position for that second and then starts back.
    /// </summary>
    public static Tween LocalPositionFrom(
        Transform transform,
        float duration,
        Vector3 position,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .From(
                TweenedProperties.localPosition,
                transform,
                duration,
                new(position, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale
            );

    /// <summary>
    /// The way back is also the shorter one. After a jump by a relative 270 degrees, the difference
    /// of -270 is wrapped to 90, so the turn goes on forward to the old orientation instead of
    /// unwinding.
    /// </summary>
    public static Tween RotationFrom(
        Transform transform,
        float duration,
        Vector3 euler,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .From(TweenedProperties.rotation, transform, duration, new(euler, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// The angles present at the call become the end value. If another tween is still turning the
    /// transform, this one comes back to that halfway orientation, so stop the other one with
    /// "complete" first if its end value is wanted.
    /// </summary>
    public static Tween LocalRotationFrom(
        Transform transform,
        float duration,
        Vector3 euler,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .From(
                TweenedProperties.localRotation,
                transform,
                duration,
                new(euler, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale
            );

    /// <summary>
    /// With a scale of 1, a relative 0.5 jumps to 1.5 and shrinks back to 1; an absolute 0 makes
    /// the object grow from nothing to its present size.
    /// </summary>
    public static Tween ScaleFrom(
        Transform transform,
        float duration,
        Vector3 scale,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .From(TweenedProperties.scale, transform, duration, new(scale, 0), delay, easeFunction, isRelativeTween, ignoreTimescale);

    /// <summary>
    /// The present colour is read before the jump, and that read already gives the renderer its own
    /// material, so the jump does not show on other renderers that shared it.
    /// </summary>
    public static Tween ColorFrom(
        Transform transform,
        float duration,
        Color color,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false,
        bool ignoreTimescale = false
    ) =>
        tweens
            .Take<Tween>()
            .From(
                TweenedProperties.materialColor,
                transform,
                duration,
                TweenedProperties.ToNumbers(color),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale
            );

    public static RectTween RectTweenFrom(
        RectTransform transform,
        float duration,
        TweeningRectSettings settings,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool ignoreTimescale = false
    )
    {
        // Has to come before SnapTransform, since it takes the layout to return to from the
        // transform as it is now.
        var present = new TweeningRectSettings(settings, transform);
        settings.SnapTransform(transform);
        // Called after the snap, because the tween reads its start values from the transform at
        // once.
        return RectTweenTo(transform, duration, present, delay, easeFunction, ignoreTimescale);
    }

    /// <summary>
    /// The jump happens in this call, outside the physics tick; only the way back is played in
    /// physics steps.
    /// </summary>
    public static PhysicsTween PhysicsPositionFrom(
        Body rigidbody,
        float duration,
        Vector3 position,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false
    ) =>
        physicsTweens
            .Take<PhysicsTween>()
            .From(
                TweenedProperties.position,
                rigidbody,
                duration,
                new(position, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale: false
            );

    /// <summary>
    /// Like RotationFrom, it returns by the shorter way, here in physics steps and on scaled time.
    /// </summary>
    public static PhysicsTween PhysicsRotationFrom(
        Body rigidbody,
        float duration,
        Vector3 euler,
        float delay = 0,
        EaseFunction? easeFunction = null,
        bool isRelativeTween = false
    ) =>
        physicsTweens
            .Take<PhysicsTween>()
            .From(
                TweenedProperties.rotation,
                rigidbody,
                duration,
                new(euler, 0),
                delay,
                easeFunction,
                isRelativeTween,
                ignoreTimescale: false
            );

    /// <summary>
    /// Stops all tweens except RectTweens and PhysicsTweens. With "complete" they jump to the end value and call their
    /// handlers.
    /// </summary>
    public static void StopAllTweens(bool complete) => tweens.StopAll(complete);

    /// <summary>
    /// Tweens that a completion handler starts meanwhile are not stopped, because the pass runs
    /// from the newest tween present at its start down to the oldest, and new ones are appended
    /// behind it.
    /// </summary>
    public static void StopAllPhysicsTweens(bool complete) => physicsTweens.StopAll(complete);
}
