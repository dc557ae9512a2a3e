/*
 * Draws the bubble and runs its animations. Show, Hide and Destroy start tweens that move the
 * transform and _alphaMultiplier, and Damage only notes the time of the hit. OnLateUpdate then
 * combines these with normalizedHealth and writes the colours to the renderer's property block.
 * Each change of state stops the tweens of the one before, so that an old animation does not work
 * against the new one. The object starts inactive, and OnHidden turns it off again once Hide or
 * Destroy has finished scaling.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// The soap bubble round a tank with overshield. Its colours show how much is left, and it flashes when it is hit. The tank tells
/// it what happens.
/// </summary>
public sealed class TankShield : Component
{
    /// <summary>
    /// The two shader values at the moment of a hit. OnLateUpdate blends from them back to the
    /// material's own values.
    /// </summary>
    private const float hitAnimationRange = 5;
    private const float hitAnimationValue = 1;

    private static readonly int _edgeColorId = ShaderProperty.GetId("_EdgeColor");
    private static readonly int _centerColorId = ShaderProperty.GetId("_CenterColor");
    private static readonly int _animationRangeId = ShaderProperty.GetId("_AnimationRange");
    private static readonly int _animationValueId = ShaderProperty.GetId("_AnimationValue");

    // Of a full overshield.
    public Color maxEdgeColor = Color.white;
    public Color maxCenterColor = Color.clear;

    // Of an overshield that is nearly gone.
    public Color minEdgeColor = Color.white;
    public Color minCenterColor = Color.clear;

    // At the moment of a hit.
    public Color damageEdgeColor = Color.white;
    public Color damageCenterColor = Color.white;

    /// <summary>Seconds in which the colours of a hit fade.</summary>
    public float damageFlashDuration = 0.3f;

    /// <summary>Share of the overshield that is left, from 0 to 1.</summary>
    [NonSerialized]
    public float normalizedHealth;

    /// <summary>
    /// Filled from the renderer before each write, so that properties that are not set here keep
    /// their values.
    /// </summary>
    private readonly PropertyBlock _meshRendererPropertyBlock = new();
    private MeshRenderer? _meshRenderer;
    /// <summary>
    /// The material's own values, read once in OnCreate, to which the shader returns after a hit.
    /// </summary>
    private float _defaultAnimationRange;
    private float _defaultAnimationValue;
    /// <summary>
    /// Factor on the alpha of both colours. It is kept apart from them so that a fade works at any
    /// health and during a flash.
    /// </summary>
    private float _alphaMultiplier = 1;
    private double _lastDamageTime;
    private Tweening.TweenReference _rotationTween;
    private Tweening.TweenReference _alphaTween;
    private Tweening.TweenReference _scaleTween;

    /// <summary>Setting it changes the state at once, without animation.</summary>
    public bool visible
    {
        get => sceneObject.activeSelf;
        set
        {
            // Comes first, as a running Hide or Destroy would otherwise still reach OnHidden and
            // turn off a bubble that was just made visible.
            StopTweens();
            sceneObject.SetActive(value);
            if (!value)
                return;
            // Undoes what an earlier Hide or Destroy left behind: a scale of 0 or 2, and an alpha
            // factor of 0.
            transform.localScale = Vector3.One;
            _alphaMultiplier = 1;
            _lastDamageTime = 0;
        }
    }

    /// <summary>Set before each camera renders: enemies do not see the bubble of an invisible tank.</summary>
    public bool drawn
    {
        set
        {
            // Switches only the renderer, so the object stays active and the visible property does
            // not change.
            if (_meshRenderer != null)
                _meshRenderer.enabled = value;
        }
    }

    protected override void OnCreate()
    {
        _meshRenderer = GetComponent<MeshRenderer>();
        if (_meshRenderer?.material is { } material)
        {
            _defaultAnimationRange = material.GetFloat(_animationRangeId);
            _defaultAnimationValue = material.GetFloat(_animationValueId);
        }
        sceneObject.SetActive(false);
    }

    protected override void OnLateUpdate()
    {
        if (_meshRenderer == null)
            return;
        // 0 at the moment of a hit, 1 once the flash is over. With a duration of 0.3, a hit 0.15
        // seconds ago gives 0.5, halfway between both looks. A duration of 0 avoids the division
        // and gives no flash.
        float calm = damageFlashDuration > 0 ? Math.Clamp((float)(Time.time - _lastDamageTime) / damageFlashDuration, 0, 1) : 1;
        // The inner blend picks the colour for the health that is left, and the outer one leads to
        // it from the colour of the hit.
        var edge = Color.Lerp(damageEdgeColor, Color.Lerp(minEdgeColor, maxEdgeColor, normalizedHealth), calm);
        var center = Color.Lerp(damageCenterColor, Color.Lerp(minCenterColor, maxCenterColor, normalizedHealth), calm);
        _meshRenderer.GetPropertyBlock(_meshRendererPropertyBlock);
        _meshRendererPropertyBlock.SetColor(_edgeColorId, edge.WithAlpha(edge.a * _alphaMultiplier));
        _meshRendererPropertyBlock.SetColor(_centerColorId, center.WithAlpha(center.a * _alphaMultiplier));
        _meshRendererPropertyBlock.SetFloat(_animationRangeId, float.Lerp(hitAnimationRange, _defaultAnimationRange, calm));
        _meshRendererPropertyBlock.SetFloat(_animationValueId, float.Lerp(hitAnimationValue, _defaultAnimationValue, calm));
        _meshRenderer.SetPropertyBlock(_meshRendererPropertyBlock);
        // Left alone during a turn, as this line would overwrite the rotation that the tween sets.
        if (!_rotationTween.active)
            transform.rotation = Quaternion.Identity; // does not turn with the tank
    }

    /// <summary>Swells up.</summary>
    public void Show()
    {
        StopTweens();
        sceneObject.SetActive(true);
        transform.localRotation = Quaternion.Identity;
        // Scale and alpha both start from zero, so that the bubble grows out of nothing even if it
        // was visible before.
        transform.localScale = default;
        _alphaMultiplier = 0;
        _lastDamageTime = 0;
        Turn(720, delay: 0, TweenEasing.Back.EaseOut);
        Fade(AnimateShowAlpha, 0.15f, delay: 0, TweenEasing.Quadratic.EaseOut);
        // Does not use Scale, whose completion handler would turn the object off at the end.
        _scaleTween = Tweening.ScaleTo(transform, 0.25f, Vector3.One, easeFunction: TweenEasing.Back.EaseOut).GetReference();
    }

    /// <summary>Shrinks away, when the overshield ends without being shot.</summary>
    public void Hide()
    {
        StopTweens();
        // All three animations end together after 0.25 seconds: the turn at 0.05 + 0.2, the fade
        // at 0.1 + 0.15. A longer turn or fade would be cut off when the scaling ends and OnHidden
        // runs.
        Turn(-720, delay: 0.05f, TweenEasing.Back.EaseIn);
        Fade(AnimateHideAlpha, 0.15f, delay: 0.1f, TweenEasing.Quadratic.EaseIn);
        Scale(0, 0.25f);
    }

    /// <summary>Bursts.</summary>
    public void Destroy()
    {
        StopTweens();
        Turn(360, delay: 0, TweenEasing.Quadratic.EaseOut, ignoreTimescale: true);
        Fade(AnimateHideAlpha, 0.2f, delay: 0, TweenEasing.Quadratic.EaseOut);
        // Grows to double size while the alpha goes to 0, both in 0.2 seconds, so nothing is left
        // to see when OnHidden runs.
        Scale(2, 0.2f);
    }

    /// <summary>Flashes.</summary>
    public void Damage() => _lastDamageTime = Time.time;

    /// <summary>
    /// The angle is relative to the current rotation, so 720 means two full turns and a negative
    /// angle turns the other way.
    /// </summary>
    private void Turn(float degrees, float delay, EaseFunction easeFunction, bool ignoreTimescale = false) =>
        _rotationTween = Tweening
            .LocalRotationTo(
                transform,
                0.2f,
                new(0, 0, degrees),
                delay,
                easeFunction,
                isRelativeTween: true,
                ignoreTimescale: ignoreTimescale
            )
            .GetReference();

    private void Fade(Action<Transform, float> step, float duration, float delay, EaseFunction easeFunction) =>
        _alphaTween = Tweening.CustomAction(transform, duration, step, delay, easeFunction).GetReference();

    /// <summary>Scales the bubble in the last animation of its life.</summary>
    private void Scale(float scale, float duration) =>
        _scaleTween = Tweening
            .ScaleTo(transform, duration, new(scale), easeFunction: TweenEasing.Back.EaseIn)
            .SetCompletionHandler(OnHidden)
            .GetReference();

    private void AnimateShowAlpha(Transform bubble, float t) => _alphaMultiplier = t;

    /// <summary>
    /// Mirrors AnimateShowAlpha: t runs from 0 to 1, so the factor falls from 1 to 0.
    /// </summary>
    private void AnimateHideAlpha(Transform bubble, float t) => _alphaMultiplier = 1 - t;

    private void OnHidden() => sceneObject.SetActive(false);

    private void StopTweens()
    {
        _rotationTween.Stop(complete: false);
        _alphaTween.Stop(complete: false);
        _scaleTween.Stop(complete: false);
    }
}
