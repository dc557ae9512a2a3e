using System.Numerics;
using Game.TankPlayerComponents.Messages;

namespace Game;

public partial class TankPlayer
{
    /// <summary>
    /// Selects what a player looks at: the own tank or, without one, a target requested by the player or chosen by the
    /// server. The server decides, and the owner's client follows.
    /// </summary>
    private sealed class Spectating(TankPlayer player)
    {
        private const float maxKillerSpectateDuration = 8;
        private const float spectateTargetSelectDuration = 4;
        private static readonly FloatRange _glideDuration = new(0.1f, 2);

        public ISpectateTarget? target { get; private set; }
        public Vector3 position => _interpolator.position;

        private readonly SpectateTargetInterpolator _interpolator = new(player);
        private double _selectTime;
        private double _forgetKillerTime;
        private TankPlayerReference _killer;

        // The current target, while the owner has not been told yet.
        private bool _isNewTarget;
        private bool _hasWaited;
        private float _normalizedDistance;

        public void Update()
        {
            if (player.id.localAuthority)
            {
                DelayedClearKiller();
                if (target == null)
                {
                    if (_selectTime <= Time.time)
                        SpectateBestTarget();
                }
                else if (target.transform == null)
                    ClearSpectateTarget();
                else if (target is SpawnPoint { isInUse: false })
                    SpectateBestTarget(); // or the player would spawn in a closed sector of the zone
                DelayedSendSpectateTargetMessage();
            }
            _interpolator.UpdatePosition();
        }

        // Requests, which only work while the player has no tank.

        public void SpectatePlayer(TankPlayerReference watched)
        {
            if (!player.tank.isNullReference || watched.isNullReference || watched == player)
                return;
            if (player.id.localAuthority)
            {
                if (watched.canBeSpectated)
                    SetSpectateTarget(GetTankPlayerForReference(watched.playerId));
            }
            else if (watched.isNull || watched.canBeSpectated)
                player._messages.spectatePlayer.QueueMessage().player = watched;
        }

        public void SpectateRandomSpawnPoint()
        {
            if (!player.tank.isNullReference)
                return;
            if (player.id.localAuthority)
                SetSpectateTarget(SpawnPoint.GetRandomSpawnPoint(target as SpawnPoint));
            else
                player._messages.spectateSpawnPoint.QueueMessage();
        }

        public void SpectateBestTarget()
        {
            if (!player.tank.isNullReference)
                return;
            if (player.id.localAuthority)
                SetBestSpectateTarget();
            else
                player._messages.spectateBestTarget.QueueMessage();
        }

        // Server.

        /// <summary>Ignores a target without a transform.</summary>
        public void SetSpectateTarget(ISpectateTarget? chosen)
        {
            if (chosen?.transform == null)
                return;
            target = chosen;
            _normalizedDistance = SetViewTarget(chosen.transform);
            _isNewTarget = true;
            _hasWaited = false;
            Events.Raise(player.onSpectateTargetChanged, target);
        }

        public void ClearSpectateTarget()
        {
            target = null;
            _isNewTarget = false;
            _interpolator.Snap();
            _selectTime = Time.time + spectateTargetSelectDuration;
            player._messages.clearSpectateTarget.QueueMessage();
            Events.Raise(player.onSpectateTargetChanged, null);
        }

        /// <summary>Selects a teammate who has a tank, or else another spawn point.</summary>
        private void SetBestSpectateTarget()
        {
            var members = player.team.players;
            for (var i = 0; i < members.Count; i++)
            {
                if (members[i] == player || !members[i].canBeSpectated)
                    continue;
                SetSpectateTarget(GetTankPlayerForReference(members[i].playerId));
                return;
            }
            SpectateRandomSpawnPoint();
        }

        /// <summary>The player would otherwise go on watching an enemy.</summary>
        public void OnTeammateLeft(TankPlayer teammate)
        {
            if (target == teammate)
                SpectateBestTarget();
        }

        /// <summary>Remembers the killer, whom the victim may spectate for some seconds.</summary>
        public void RememberKiller(TankPlayerReference killer)
        {
            if (killer != player)
                _killer = killer;
            _forgetKillerTime = Time.time + maxKillerSpectateDuration;
        }

        private void DelayedClearKiller()
        {
            if (_killer.isNullReference || Time.time < _forgetKillerTime)
                return;
            var isWatched = target is TankPlayer watched && _killer == watched;
            _killer = default;
            if (isWatched)
                SpectateBestTarget();
        }

        /// <summary>
        /// Sends the target one frame late: by then interest management has moved the owner's view, and the target is
        /// replicated. It also keeps the message apart from a ClearSpectateTarget of the same frame, which would be
        /// handled last.
        /// </summary>
        private void DelayedSendSpectateTargetMessage()
        {
            if (!_isNewTarget)
                return;
            if (!_hasWaited)
            {
                _hasWaited = true;
                return;
            }
            _isNewTarget = false;
            var message = player._messages.setSpectateTarget.QueueMessage();
            message.targetIndex = ((NetworkWorldId.INetworkWorldObject)target!).id.index;
            message.normalizedDistance = _normalizedDistance;
        }

        /// <summary>Moves smoothly to a near target and jumps to a far one.</summary>
        /// <returns>The distance as a fraction of the maximum for a smooth move; 0 after a jump.</returns>
        private float SetViewTarget(Transform transform)
        {
            var distance = Vector3.Distance(position, transform.position) / maxSpectateSpawnRadius;
            if (distance is not (> 0 and < 1))
                distance = 0;
            SetViewTarget(distance);
            return distance;
        }

        private void SetViewTarget(float normalizedDistance)
        {
            if (normalizedDistance == 0)
                _interpolator.Snap();
            else
                _interpolator.Interpolate(TweenEasing.Quadratic.EaseOut, _glideDuration.Lerp(normalizedDistance));
        }

        // Owner's client.

        public void OnTargetSet(SetSpectateTarget message)
        {
            if (NetworkWorldId.GetIdWithIndex(message.targetIndex)?.networkObject is not ISpectateTarget known)
            {
                LoseTarget();
                return;
            }
            target = known;
            SetViewTarget(known.transform == null ? 0 : message.normalizedDistance);
            Events.Raise(player.onSpectateTargetChanged, target);
        }

        public void LoseTarget()
        {
            target = null;
            _interpolator.Snap();
            Events.Raise(player.onSpectateTargetChanged, null);
        }
    }
}
