/*
 * Copies the target's position in each late update, except while a tween started by Interpolate is
 * moving the object. SetTarget, Snap and Interpolate all replace the target and stop an earlier
 * flight first.
 */
using System.Numerics;

namespace Game;

/// <summary>Keeps the object at the place of another, after an optional flight there. The game does not use it.</summary>
[CallOrder(late: 60)]
public sealed class PositionFollower : Component
{
    /// <summary>The target was hidden or destroyed.</summary>
    public event Action? onTargetLost;

    private Transform? _target;
    private Vector3 _startPosition;
    private Tweening.TweenReference _tweenReference;
    /// <summary>
    /// Tells a target that was lost from one that was never set, so that onTargetLost is raised
    /// once per loss.
    /// </summary>
    private bool _targetIsNull = true;

    /// <summary>Follows from the next late update on.</summary>
    public void SetTarget(Transform? target)
    {
        _target = target;
        _startPosition = transform.position;
        _targetIsNull = target == null;
        _tweenReference.Stop(complete: false);
    }

    public void Snap(Transform? target)
    {
        SetTarget(target);
        if (target != null)
            transform.position = target.position;
    }

    public void Interpolate(Transform target, EaseFunction easing, float duration, float delay = 0)
    {
        SetTarget(target);
        _tweenReference = Tweening.CustomAction(transform, duration, Approach, delay, easing).GetReference();
    }

    protected override void OnLateUpdate()
    {
        if (!_targetIsNull && (_target == null || !_target.sceneObject.activeInHierarchy))
        {
            // Cleared before the event, so a handler can set a new target, which the lines below
            // then follow in the same update.
            _target = null;
            _targetIsNull = true;
            onTargetLost?.Invoke();
        }
        if (!_tweenReference.active && _target != null)
            transform.position = _target.position;
    }

    protected override void OnDisable() => _tweenReference.Stop(complete: false);

    /// <summary>
    /// Reads the target's position at each step, so the flight bends after a moving target: from 0
    /// towards 10 it is at 5 at half progress, and if the target has moved to 20 by the end, it
    /// arrives at 20.
    /// </summary>
    private void Approach(Transform follower, float progress)
    {
        if (_target == null || !_target.sceneObject.activeSelf)
            Snap(null);
        else
            follower.position = _startPosition + (_target.position - _startPosition) * progress;
    }
}
