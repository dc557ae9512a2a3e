/*
 * Moves, turns or scales an object between a shown and a hidden value in the space of its parent.
 * The settings class picks the kind of tween by type, and the component base adds the handling of
 * the running tween: it stops the old one, then starts a new one or sets the value at once. The
 * two sealed components supply the settings from a field or from an asset. TweenStart uses the
 * same selection for a single tween without a hidden state.
 */
using System.Numerics;

namespace Game;

public enum TransformTweenType
{
    POSITION,
    ROTATION,
    SCALE,
}

/// <summary>The shown and the hidden position, rotation or scale, and the tweens between them.</summary>
public sealed class TweenVisibleTransformSettings
{
    /// <summary>
    /// Decides how both values are read: as a position, as Euler angles or as a scale.
    /// </summary>
    public TransformTweenType type;

    /// <summary>Relative to the parent.</summary>
    public Vector3 shownValue;

    /// <summary>Relative to the parent.</summary>
    public Vector3 hiddenValue;
    /// <summary>
    /// Showing and hiding have separate settings, so their durations and easings can differ.
    /// </summary>
    public SerializedTweenSettings showSettings = new();
    public SerializedTweenSettings hideSettings = new();

    public Tweening.TweenReference Show(Transform transform, Action? callback, float additionalDelay, bool ignoreTimescale) =>
        Tween(transform, shownValue, showSettings, callback, additionalDelay, ignoreTimescale);

    public Tweening.TweenReference Hide(Transform transform, Action? callback, float additionalDelay, bool ignoreTimescale) =>
        Tween(transform, hiddenValue, hideSettings, callback, additionalDelay, ignoreTimescale);

    /// <summary>
    /// The target is an offset from the start value when tweenSettings.relative is set, whereas
    /// Snap assigns its value as it is. SCALE and values outside of the enum take the last case.
    /// </summary>
    public Tweening.TweenReference Tween(
        Transform transform,
        Vector3 target,
        SerializedTweenSettings tweenSettings,
        Action? callback,
        float additionalDelay,
        bool ignoreTimescale
    ) =>
        type switch
        {
            TransformTweenType.POSITION => tweenSettings.LocalPositionTo(transform, target, callback, additionalDelay, ignoreTimescale),
            TransformTweenType.ROTATION => tweenSettings.LocalRotationTo(transform, target, callback, additionalDelay, ignoreTimescale),
            _ => tweenSettings.ScaleTo(transform, target, callback, additionalDelay, ignoreTimescale),
        };

    /// <summary>
    /// Writes the local properties, to match the local tweens above. A type outside of the enum
    /// changes nothing here.
    /// </summary>
    public void Snap(Transform transform, bool shown)
    {
        var value = shown ? shownValue : hiddenValue;
        switch (type)
        {
            case TransformTweenType.POSITION:
                transform.localPosition = value;
                break;
            case TransformTweenType.ROTATION:
                transform.localEuler = value;
                break;
            case TransformTweenType.SCALE:
                transform.localScale = value;
                break;
        }
    }
}

public sealed class TweenVisibleTransformFile : Asset
{
    public TweenVisibleTransformSettings settings = new();
}

/// <summary>Tweens the position, rotation or scale of its object.</summary>
public abstract class TweenVisibleTransformBase : TweenVisibleItemBase<TweenVisibleTransformSettings>
{
    protected override void DoShow(TweenVisibleTransformSettings settings, Action? callback, float additionalDelay, bool ignoreTimescale)
    {
        // The reference is about to be replaced, and with it the only handle on the old tween.
        // Left running, that tween would compete for the same property, and OnRemove could no
        // longer stop it. Its callback is dropped, so an interrupted hide does not report its end.
        _tweenReference.Stop(false);
        _tweenReference = settings.Show(transform, callback, additionalDelay, ignoreTimescale);
    }

    protected override void DoHide(TweenVisibleTransformSettings settings, Action? callback, float additionalDelay, bool ignoreTimescale)
    {
        _tweenReference.Stop(false);
        _tweenReference = settings.Hide(transform, callback, additionalDelay, ignoreTimescale);
    }

    protected override void DoSnap(TweenVisibleTransformSettings settings, bool shown)
    {
        // A tween that is still running would move the object away from the value set next.
        _tweenReference.Stop(false);
        settings.Snap(transform, shown);
    }
}

public sealed class TweenVisibleTransform : TweenVisibleTransformBase
{
    public TweenVisibleTransformSettings settings = new();
    protected override TweenVisibleTransformSettings currentSettings => settings;
}

public sealed class TweenVisibleTransformFromFile : TweenVisibleTransformBase
{
    /// <summary>
    /// Read through currentSettings at each call, so another asset assigned here counts from the
    /// next Show, Hide or Snap.
    /// </summary>
    public TweenVisibleTransformFile settingsFile = null!;
    protected override TweenVisibleTransformSettings currentSettings => settingsFile.settings;
}

/// <summary>Tweens the position, rotation or scale of its object once, when the object is first active. The game does not use it.</summary>
public sealed class TweenStart : Component
{
    /// <summary>
    /// The target, in the space of the parent like shownValue, or an offset when
    /// tweenSettings.relative is set.
    /// </summary>
    public Vector3 transformValue;
    public TransformTweenType type;
    public SerializedTweenSettings tweenSettings = new();

    /// <summary>
    /// The temporary settings object only carries the type for the selection in Tween; its own
    /// values are not used. The tween has no callback, follows the timescale and waits only for the
    /// delay in tweenSettings.
    /// </summary>
    protected override void OnStart() =>
        new TweenVisibleTransformSettings { type = type }.Tween(transform, transformValue, tweenSettings, null, 0, false);
}
