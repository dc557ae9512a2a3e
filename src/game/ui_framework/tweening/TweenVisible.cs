using UIDesigner;

namespace Game;

/// <summary>
/// Shows and hides its object with animations: each TweenVisibleItemBase on the object tweens one property. The object
/// is deactivated when the hide animation has finished.
/// </summary>
public class TweenVisible : TweenVisibleBase
{
    public bool ignoreTimescale;

    /// <summary>The initial state.</summary>
    public bool defaultShown;

    /// <summary>Keeps the object active while it is hidden.</summary>
    public bool alwaysActive;

    /// <summary>Setting it skips the animation, and the callback of an animation that is still running is not called.</summary>
    public override bool visible
    {
        get => base.visible;
        set
        {
            base.visible = value;
            Snap();
            sceneObject.SetActive(value || alwaysActive);
        }
    }

    private readonly List<TweenVisibleItemBase> _tweens = [];
    private Action _onItemFinished = null!;
    private Action? _callback;
    private int _callbackCount;
    private bool _isMoving;

    protected override void OnCreate()
    {
        _onItemFinished = OnItemFinished;
        GetComponents(_tweens);
        foreach (var tween in _tweens)
            tween.Initialize();
        _visible = defaultShown;
    }

    protected override void OnStart()
    {
        if (_isMoving || _visible != defaultShown)
            return; // other code has already shown or hidden it
        Snap();
        if (!alwaysActive && !_visible)
            StartRoutine(HideObject());
    }

    public override void Show() => Show(null, 0);

    public override void Hide() => Hide(null, 0);

    public override void Show(Action? callback) => Show(callback, 0);

    public override void Hide(Action? callback) => Hide(callback, 0);

    public override void Show(Action? callback, float additionalDelay) => Move(true, callback, additionalDelay);

    public override void Hide(Action? callback, float additionalDelay) => Move(false, callback, additionalDelay);

    public override void Reset() => visible = defaultShown;

    protected virtual void OnTweenFinished()
    {
        _callbackCount = 0;
        var callback = _callback;
        _callback = null; // re-entrant: it may start the next animation, with a callback of its own
        Listeners.Notify(callback);
    }

    private void Move(bool shown, Action? callback, float additionalDelay)
    {
        if (_visible == shown)
        {
            callback?.Invoke();
            return;
        }
        _visible = shown;
        _callback = callback;
        _callbackCount = 0;
        _isMoving = true;
        if (shown)
            sceneObject.SetActive(true);
        for (int i = 0; i < _tweens.Count; i++)
            if (shown)
                _tweens[i].Show(_onItemFinished, additionalDelay, ignoreTimescale);
            else
                _tweens[i].Hide(_onItemFinished, additionalDelay, ignoreTimescale);
        if (_tweens.Count == 0)
            End();
    }

    private void OnItemFinished()
    {
        if (this == null || ++_callbackCount < _tweens.Count)
            return;
        End();
    }

    private void End()
    {
        _isMoving = false;
        if (!_visible && !alwaysActive)
            sceneObject.SetActive(false);
        OnTweenFinished();
    }

    private void Snap()
    {
        _isMoving = false;
        foreach (var tween in _tweens)
            tween.Snap(_visible);
    }

    /// <summary>Other code may still show it in this frame, but what no tween hides must not flash up in the picture.</summary>
    private Steps HideObject()
    {
        yield return Wait.EndOfFrame;
        if (!_visible && !_isMoving)
            sceneObject.SetActive(false);
    }
}
