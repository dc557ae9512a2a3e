/*
 * Moves a RectTransform between a shown and a hidden layout, either by a tween or at once.
 * Initialize must run first, because it stores the transform that the other methods pass on. Show
 * and hide differ only in the target layout and tween settings they choose; both replace the
 * running tween, whose reference is kept so that the next call can stop it. The settings come from
 * the component itself or from an asset, depending on the subclass.
 */
namespace Game;

/// <summary>The shown and the hidden layout, and the tweens between them.</summary>
public sealed class TweenVisibleRectTransformSettings
{
    public TweeningRectSettings shownSettings = new();
    public TweeningRectSettings hiddenSettings = new();
    public SerializedTweenSettings showSettings = new();
    public SerializedTweenSettings hideSettings = new();

    /// <summary>
    /// Only the target layout is passed on, with no starting one, so the same call serves for
    /// showing and hiding.
    /// </summary>
    public Tweening.TweenReference Tween(
        RectTransform transform,
        TweeningRectSettings rectSettings,
        SerializedTweenSettings tweenSettings,
        Action? callback,
        float additionalDelay,
        bool ignoreTimescale
    ) => tweenSettings.RectTweenTo(transform, rectSettings, callback, additionalDelay, ignoreTimescale);

    public void Snap(RectTransform transform, bool shown) => (shown ? shownSettings : hiddenSettings).SnapTransform(transform);
}

public sealed class TweenVisibleRectTransformFile : Asset
{
    public TweenVisibleRectTransformSettings settings = new();
}

/// <summary>Tweens the layout of its object.</summary>
public abstract class TweenVisibleRectTransformBase : TweenVisibleItemBase<TweenVisibleRectTransformSettings>
{
    private RectTransform _transform = null!;

    /// <summary>
    /// The cast throws if the object has a transform of another kind, so such an object fails here
    /// and not at its first animation.
    /// </summary>
    public override void Initialize() => _transform = (RectTransform)transform;

    protected override void DoShow(
        TweenVisibleRectTransformSettings settings,
        Action? callback,
        float additionalDelay,
        bool ignoreTimescale
    )
    {
        _tweenReference.Stop(false);
        _tweenReference = settings.Tween(
            _transform,
            settings.shownSettings,
            settings.showSettings,
            callback,
            additionalDelay,
            ignoreTimescale
        );
    }

    protected override void DoHide(
        TweenVisibleRectTransformSettings settings,
        Action? callback,
        float additionalDelay,
        bool ignoreTimescale
    )
    {
        // The old tween is stopped before its reference is overwritten; otherwise nothing here
        // could stop it any more, and two tweens would write to the same layout.
        _tweenReference.Stop(false);
        _tweenReference = settings.Tween(
            _transform,
            settings.hiddenSettings,
            settings.hideSettings,
            callback,
            additionalDelay,
            ignoreTimescale
        );
    }

    protected override void DoSnap(TweenVisibleRectTransformSettings settings, bool shown)
    {
        // A tween left running would move the layout away again after the snap.
        _tweenReference.Stop(false);
        settings.Snap(_transform, shown);
    }
}

public sealed class TweenVisibleRectTransform : TweenVisibleRectTransformBase
{
    public TweenVisibleRectTransformSettings settings = new();
    protected override TweenVisibleRectTransformSettings currentSettings => settings;
}

public sealed class TweenVisibleRectTransformFromFile : TweenVisibleRectTransformBase
{
    /// <summary>
    /// Must be assigned before the settings are read, as there is no fallback for null.
    /// </summary>
    public TweenVisibleRectTransformFile settingsFile = null!;
    protected override TweenVisibleRectTransformSettings currentSettings => settingsFile.settings;
}
