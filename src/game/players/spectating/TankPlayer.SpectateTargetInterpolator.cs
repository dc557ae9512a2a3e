using System.Numerics;

namespace Game;

public partial class TankPlayer
{
    /// <summary>The position that a player looks at. It follows the spectate target and interpolates from one target to the next.</summary>
    private sealed class SpectateTargetInterpolator
    {
        public Vector3 position { get; private set; }

        private readonly TankPlayer _player;
        private readonly Action<Transform, float> _step;
        private Vector3 _startPosition;
        private Tweening.TweenReference _tweenReference;

        private Transform? target => _player.currentSpectateTarget?.transform;

        public SpectateTargetInterpolator(TankPlayer player)
        {
            _player = player;
            _step = DoTweenPositionToTarget;
        }

        public void UpdatePosition()
        {
            if (!_tweenReference.active && target is { } reached && reached != null)
                position = reached.position;
        }

        public void Snap()
        {
            _tweenReference.Stop(complete: false);
            UpdatePosition();
        }

        public void Interpolate(EaseFunction easing, float duration)
        {
            _tweenReference.Stop(complete: false);
            _startPosition = position;
            _tweenReference = Tweening.CustomAction(target!, duration, _step, easeFunction: easing).GetReference();
        }

        /// <summary>Recalculated every frame, because the target may move.</summary>
        private void DoTweenPositionToTarget(Transform transform, float share)
        {
            if (target == null)
                _tweenReference.Stop(complete: false);
            else
                position = Vector3.Lerp(_startPosition, target.position, share);
        }
    }
}
