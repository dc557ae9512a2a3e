/*
 * Fades the colour of a Graphic between a shown and a hidden value. TweenVisible calls Initialize
 * and then Show, Hide or Snap, which the generic base passes on with currentSettings; the two
 * sealed classes differ only in where these settings come from. One tween runs at a time, since
 * its start and end colours are kept in fields.
 */
namespace Game;

/// <summary>The shown and the hidden colour, and the tweens between them.</summary>
public sealed class TweenVisibleGraphicSettings
{
    public Color shownColor = Color.white;
    public Color hiddenColor = Color.clear;
    public SerializedTweenSettings showSettings = new();
    public SerializedTweenSettings hideSettings = new();
}

public sealed class TweenVisibleGraphicFile : Asset
{
    public TweenVisibleGraphicSettings settings = new();
}

/// <summary>Tweens the colour of the graphic on the same object.</summary>
public abstract class TweenVisibleGraphicBase : TweenVisibleItemBase<TweenVisibleGraphicSettings>
{
    private Graphic _graphic = null!;
    /// <summary>
    /// Kept in a field so that starting a tween creates no new delegate.
    /// </summary>
    private Action<Transform, float> _setColor = null!;
    private Color _startColor;
    private Color _endColor;

    /// <summary>
    /// Needs a Graphic on the same object, which the other methods use without a check.
    /// </summary>
    public override void Initialize()
    {
        _graphic = GetComponent<Graphic>()!;
        _setColor = SetColor;
    }

    protected override void DoShow(TweenVisibleGraphicSettings settings, Action? callback, float additionalDelay, bool ignoreTimescale) =>
        Start(settings.shownColor, settings.showSettings, callback, additionalDelay, ignoreTimescale);

    protected override void DoHide(TweenVisibleGraphicSettings settings, Action? callback, float additionalDelay, bool ignoreTimescale) =>
        Start(settings.hiddenColor, settings.hideSettings, callback, additionalDelay, ignoreTimescale);

    protected override void DoSnap(TweenVisibleGraphicSettings settings, bool shown)
    {
        // Stops first, or a running tween would overwrite the colour in its next step; false
        // leaves out its callback.
        _tweenReference.Stop(false);
        _graphic.color = shown ? settings.shownColor : settings.hiddenColor;
    }

    private void Start(Color color, SerializedTweenSettings way, Action? callback, float additionalDelay, bool ignoreTimescale)
    {
        _tweenReference.Stop(false);
        // Starts from the present colour, so a hide that interrupts a half-finished show goes on
        // from there without a jump. The old tween has to be stopped before, because it reads the
        // same two fields.
        _startColor = _graphic.color;
        _endColor = color;
        _tweenReference = way.CustomAction(transform, _setColor, callback, additionalDelay, ignoreTimescale);
    }

    /// <summary>
    /// The share is the eased progress: 0 gives the start colour and 1 the end colour.
    /// </summary>
    private void SetColor(Transform target, float share) => _graphic.color = Color.Lerp(_startColor, _endColor, share);
}

public sealed class TweenVisibleGraphic : TweenVisibleGraphicBase
{
    public TweenVisibleGraphicSettings settings = new();
    protected override TweenVisibleGraphicSettings currentSettings => settings;
}

public sealed class TweenVisibleGraphicFromFile : TweenVisibleGraphicBase
{
    /// <summary>
    /// Must be set before the first Show, Hide or Snap. Components that refer to the same asset
    /// share its settings.
    /// </summary>
    public TweenVisibleGraphicFile settingsFile = null!;
    protected override TweenVisibleGraphicSettings currentSettings => settingsFile.settings;
}
