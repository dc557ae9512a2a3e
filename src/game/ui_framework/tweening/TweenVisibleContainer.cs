/*
 * Starts the entries with growing delays and calls its own callback when as many of them have
 * reported their end as there are entries. Show and Hide first reset the shared state in Begin,
 * then hand OnItemFinished to each entry, which counts the reports and ends in OnTweenFinished. An
 * entry may itself be a container.
 */
using UIDesigner;

namespace Game;

/// <summary>Shows several objects one after the other, and hides them in reverse order.</summary>
public class TweenVisibleContainer : TweenVisibleBase
{
    public DelayedTween[] tweens = [];

    public override bool visible
    {
        get => base.visible;
        set
        {
            base.visible = value;
            foreach (var entry in tweens)
                entry.tween.visible = value;
        }
    }

    private Action? _callback;
    private int _callbackCount;

    public override void Show() => Show(null, 0);

    public override void Hide() => Hide(null, 0);

    public override void Show(Action? callback) => Show(callback, 0);

    public override void Hide(Action? callback) => Hide(callback, 0);

    public override void Show(Action? callback, float additionalDelay)
    {
        // Must come before the loop: a TweenVisible already in the wanted state reports at once,
        // and a later reset would lose that count.
        Begin(true, callback);
        foreach (var entry in tweens)
        {
            entry.tween.Show(OnItemFinished, additionalDelay);
            additionalDelay += entry.nextTweenDelay;
        }
        // Without entries nothing would report, so the callback is called here.
        if (tweens.Length == 0)
            OnTweenFinished();
    }

    public override void Hide(Action? callback, float additionalDelay)
    {
        Begin(false, callback);
        for (int i = tweens.Length - 1; i >= 0; i--)
        {
            // Adds the delay before starting the entry, so the gaps mirror those of Show. Delays
            // of 0.1, 0.2 and 0.3 show the entries at 0, 0.1 and 0.3, and hide them, last first,
            // at 0.3, 0.5 and 0.6.
            additionalDelay += tweens[i].nextTweenDelay;
            tweens[i].tween.Hide(OnItemFinished, additionalDelay);
        }
        if (tweens.Length == 0)
            OnTweenFinished();
    }

    public override void Reset()
    {
        foreach (var entry in tweens)
            entry.tween.Reset();
    }

    protected virtual void OnTweenFinished()
    {
        _callbackCount = 0;
        var callback = _callback;
        // Cleared before the call, because the callback may start the next animation and set its
        // own.
        _callback = null;
        Listeners.Notify(callback);
    }

    private void Begin(bool shown, Action? callback)
    {
        // Sets the field, as the property would switch the entries without animation.
        _visible = shown;
        _callback = callback;
        _callbackCount = 0;
    }

    private void OnItemFinished()
    {
        if (this != null && ++_callbackCount >= tweens.Length)
            OnTweenFinished();
    }
}

/// <summary>An entry of a TweenVisibleContainer, and the delay before the next entry starts.</summary>
public sealed class DelayedTween
{
    public TweenVisibleBase tween = null!;
    public float nextTweenDelay;
}
