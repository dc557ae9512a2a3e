/*
 * Scales its own transform up at once on the event, then tweens it back to the scale it had on
 * creation.
 */
using Glidework;
using UIDesigner;

namespace Game.UI;

/// <summary>Makes an element jump to a larger scale and ease back whenever an event is sent.</summary>
public sealed class PunchEffect : Component
{
    [Authored]
    private EventReference _punchEvent = new();

    [Authored]
    private float _punchScale = 1;

    [Authored]
    private Easing _easing;

    [Authored]
    private float _duration;

    private readonly TransformScaleTween _tween = new();
    private Vector3TweenValues _targetValues;

    public void Punch()
    {
        // Starts from the resting scale, not the present one, so quick repeats don't add up: with
        // 1 and a punch of 1.5, each starts at 1.5.
        transform.localScale = _targetValues.value * _punchScale;
        _tween.Start(transform, _targetValues, null);
    }

    protected override void OnCreate()
    {
        _targetValues = new(transform.localScale, _easing, _duration);
        _punchEvent.AddListener(Punch);
    }

    protected override void OnRemove()
    {
        _punchEvent.RemoveListener(Punch);
        _tween.Stop();
    }
}
