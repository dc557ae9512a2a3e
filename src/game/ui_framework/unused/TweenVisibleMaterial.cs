/*
 * Animates one shader property of a group of renderers between a shown and a hidden value, and can
 * give them a different material at rest and in motion. Initialize has to run first: it resolves
 * the property and makes the material copies and arrays that the other methods index by renderer.
 * A show or hide then goes through Prepare, which picks the start and end values, and Start, which
 * puts on the transition materials and starts the tween. The tween calls SetColors or SetFloats as
 * it runs, and at its end Finish puts on the resting materials and calls the callback. A snap
 * skips all this and writes the final value directly.
 */
namespace Game;

public enum MaterialTweenType
{
    COLOR,
    FLOAT,
}

/// <summary>The shown and the hidden value of a shader property, the tweens between them, and a material for each state.</summary>
public sealed class TweenVisibleMaterialSettings
{
    public MaterialTweenType type;

    /// <summary>The name of the shader property.</summary>
    public string valueName = "";
    /// <summary>
    /// The type decides which pair reaches the shader: the floats for FLOAT, the colours otherwise.
    /// </summary>
    public Color shownColor = Color.white;
    public Color hiddenColor = Color.clear;
    public float shownFloat;
    public float hiddenFloat;

    /// <summary>The material while shown; null means the renderer's own.</summary>
    public Material? shownOverrideMaterial;

    /// <summary>The material while hidden; null means the renderer's own.</summary>
    public Material? hiddenOverrideMaterial;

    /// <summary>The material during the animation; null means the renderer's own.</summary>
    public Material? transitionOverrideMaterial;
    public SerializedTweenSettings showSettings = new();
    public SerializedTweenSettings hideSettings = new();
}

public sealed class TweenVisibleMaterialFile : Asset
{
    public TweenVisibleMaterialSettings settings = new();
}

/// <summary>Tweens a shader property of several renderers, on copies of the materials that are made once.</summary>
public abstract class TweenVisibleMaterialBase : TweenVisibleItemBase<TweenVisibleMaterialSettings>
{
    public Renderer[] renderers = [];

    private int _valueName;
    private Material?[] _shownMaterials = [];
    private Material?[] _hiddenMaterials = [];
    private Material?[] _transitionMaterials = [];
    /// <summary>
    /// Start and end values by renderer index, filled by Prepare and read at each step of the
    /// tween.
    /// </summary>
    private Color[] _startColors = [];
    private Color[] _endColors = [];
    private float[] _startFloats = [];
    private float[] _endFloats = [];
    private Action? _callback;
    /// <summary>
    /// These delegates are made once in DoInitialize, because passing the method itself would
    /// allocate a new delegate for each animation.
    /// </summary>
    private Action _finishShow = null!;
    private Action _finishHide = null!;
    private Action<Transform, float> _setColors = null!;
    private Action<Transform, float> _setFloats = null!;

    public override void Initialize() => DoInitialize(currentSettings);

    /// <summary>
    /// The arrays get their length from renderers here, so a renderer added later has no entry
    /// until this runs again. The same holds for a changed property name or override material,
    /// while colours and floats are read anew by each show, hide or snap.
    /// </summary>
    protected void DoInitialize(TweenVisibleMaterialSettings settings)
    {
        _valueName = ShaderProperty.GetId(settings.valueName);
        _finishShow = FinishShow;
        _finishHide = FinishHide;
        _setColors = SetColors;
        _setFloats = SetFloats;
        _startColors = new Color[renderers.Length];
        _endColors = new Color[renderers.Length];
        _startFloats = new float[renderers.Length];
        _endFloats = new float[renderers.Length];

        var shown = CopyOf(settings.shownOverrideMaterial);
        var hidden = CopyOf(settings.hiddenOverrideMaterial);
        var transition = CopyOf(settings.transitionOverrideMaterial);
        bool needsOwn = shown is null || hidden is null || transition is null;
        // A renderer's own material is copied only if at least one state has no override. States
        // without one share that single copy per renderer, whereas an override is copied once for
        // all the renderers together.
        var own = Array.ConvertAll(renderers, renderer => needsOwn ? CopyOf(renderer.material) : null);
        _shownMaterials = Array.ConvertAll(own, material => shown ?? material);
        _hiddenMaterials = Array.ConvertAll(own, material => hidden ?? material);
        _transitionMaterials = Array.ConvertAll(own, material => transition ?? material);
    }

    protected override void DoShow(TweenVisibleMaterialSettings settings, Action? callback, float additionalDelay, bool ignoreTimescale)
    {
        Prepare(settings.hiddenColor, settings.shownColor, settings.hiddenFloat, settings.shownFloat);
        Start(settings, settings.showSettings, callback, _finishShow, additionalDelay, ignoreTimescale);
    }

    protected override void DoHide(TweenVisibleMaterialSettings settings, Action? callback, float additionalDelay, bool ignoreTimescale)
    {
        Prepare(settings.shownColor, settings.hiddenColor, settings.shownFloat, settings.hiddenFloat);
        Start(settings, settings.hideSettings, callback, _finishHide, additionalDelay, ignoreTimescale);
    }

    /// <summary>
    /// The materials are exchanged before the values are written, since the loop writes to whatever
    /// material each renderer has at that moment.
    /// </summary>
    protected override void DoSnap(TweenVisibleMaterialSettings settings, bool shown)
    {
        _tweenReference.Stop(false);
        SetMaterials(shown ? _shownMaterials : _hiddenMaterials);
        foreach (var renderer in renderers)
            if (settings.type == MaterialTweenType.FLOAT)
                renderer.material?.SetFloat(_valueName, shown ? settings.shownFloat : settings.hiddenFloat);
            else
                renderer.material?.SetColor(_valueName, shown ? settings.shownColor : settings.hiddenColor);
    }

    /// <summary>An interrupted animation continues from its present value.</summary>
    private void Prepare(Color startColor, Color endColor, float startFloat, float endFloat)
    {
        // This must be read before Start stops the tween and exchanges the materials. Each
        // renderer's present value then becomes its start: a fade from 0 to 1 that is reversed at
        // 0.4 goes back from 0.4, not from 1.
        bool wasActive = _tweenReference.active;
        for (int i = 0; i < renderers.Length; i++)
        {
            var present = wasActive ? renderers[i].material : null;
            _startColors[i] = present?.GetColor(_valueName) ?? startColor;
            _endColors[i] = endColor;
            _startFloats[i] = present?.GetFloat(_valueName) ?? startFloat;
            _endFloats[i] = endFloat;
        }
    }

    private void Start(
        TweenVisibleMaterialSettings settings,
        SerializedTweenSettings way,
        Action? callback,
        Action finish,
        float additionalDelay,
        bool ignoreTimescale
    )
    {
        _tweenReference.Stop(false);
        _callback = callback;
        SetMaterials(_transitionMaterials);
        // The start value is written at once, without waiting for the tween's first step, because
        // the transition material may still hold the value of an earlier run.
        var set = settings.type == MaterialTweenType.FLOAT ? _setFloats : _setColors;
        set(transform, 0);
        _tweenReference = way.CustomAction(transform, set, finish, additionalDelay, ignoreTimescale);
    }

    private void SetColors(Transform target, float share)
    {
        for (int i = 0; i < renderers.Length; i++)
            renderers[i].material?.SetColor(_valueName, Color.Lerp(_startColors[i], _endColors[i], share));
    }

    private void SetFloats(Transform target, float share)
    {
        // An easing that overshoots cannot push the value past its end. From 2 to 6, a share of
        // 0.25 gives 3, and a share of 1.1 counts as 1 and gives 6.
        share = Math.Clamp(share, 0, 1);
        for (int i = 0; i < renderers.Length; i++)
            renderers[i].material?.SetFloat(_valueName, _startFloats[i] + (_endFloats[i] - _startFloats[i]) * share);
    }

    private void FinishShow() => Finish(_shownMaterials);

    private void FinishHide() => Finish(_hiddenMaterials);

    private void Finish(Material?[] materials)
    {
        SetMaterials(materials);
        // The field is cleared before the call, so that a callback which starts another show or
        // hide can store its own callback there without losing it.
        var callback = _callback;
        _callback = null;
        callback?.Invoke();
    }

    private void SetMaterials(Material?[] materials)
    {
        for (int i = 0; i < renderers.Length; i++)
            renderers[i].material = materials[i];
    }

    private static Material? CopyOf(Material? material) => material is null ? null : Asset.Copy(material);
}

public sealed class TweenVisibleMaterial : TweenVisibleMaterialBase
{
    public TweenVisibleMaterialSettings settings = new();
    protected override TweenVisibleMaterialSettings currentSettings => settings;
}

/// <summary>
/// Takes its settings from an asset, so components that refer to the same asset share them. The
/// asset must be assigned before Initialize, which reads the settings.
/// </summary>
public sealed class TweenVisibleMaterialFromFile : TweenVisibleMaterialBase
{
    public TweenVisibleMaterialFile settingsFile = null!;
    protected override TweenVisibleMaterialSettings currentSettings => settingsFile.settings;
}
