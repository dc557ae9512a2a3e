using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// Sends a tank's transform to the other peers, and does its lag compensation: rewinds the remote hitbox to where other players see
/// the tank, so that shots hit what they were aimed at.
/// </summary>
internal sealed class TankTransformSync
{
    private const int recordedStates = 240;
    private const int repeats = 3; // of the last transform before the tank stops, as messages may get lost

    private readonly Tank _tank;
    private readonly Transform _transform;
    private readonly Transform _remoteColliderTransform;
    private readonly NetworkWorldIdMessageHandlerInterpolated<UpdateTransformMessage> _transformMessageHandler;
    private readonly StateRecorder<TankRecordedMovementState> _recordedMovementStates = new(recordedStates);
    private Vector3 _lastUpdatedPosition;
    private float _lastUpdatedRotation;
    private float _lastUpdatedAimRotation;
    private NetworkTime _nextTransformUpdateTime;
    private int _repeatsLeft;
    private (Vector3 position, Quaternion rotation) _remotePose;

    public TankTransformSync(Tank tank)
    {
        _tank = tank;
        _transform = tank.transform;
        _remoteColliderTransform = tank.remoteCollider.transform;
        _transformMessageHandler = new(tank.id, ShowPose);
    }

    public Vector2 remotePosition => _remoteColliderTransform.position.AsVector2();

    /// <summary>Called when the tank is added on this peer.</summary>
    public void Begin()
    {
        _recordedMovementStates.Clear();
        _remoteColliderTransform.localPosition = default;
        _remoteColliderTransform.localRotation = Quaternion.Identity;
        _remotePose = (_transform.position, _transform.rotation);
    }

    /// <summary>On the authority. Clients receive this transform with the network state.</summary>
    public void OnSpawned()
    {
        _remotePose = (_transform.position, _transform.rotation);
        Remember();
        _repeatsLeft = 0;
        _nextTransformUpdateTime = NetworkTime.now + _tank.transformUpdateInterval;
    }

    public void Update()
    {
        float delay = NetworkWorld.instance!.clientPlaybackDelay;
        if (_tank.localAuthority)
            SendPose();
        else
        {
            RecordState();
            delay += (_tank.id.owner?.ping ?? 0) * 0.001f;
        }
        var (previous, next, share) = _recordedMovementStates.FindStatesAtTime(NetworkTime.now.seconds - delay);
        if (previous != null)
            UpdateCollision(previous, next, share);
        HoldCollision();
    }

    /// <summary>The remote hitbox is a child of the tank, so it is put back whenever an input moves the tank.</summary>
    public void HoldCollision() => (_remoteColliderTransform.position, _remoteColliderTransform.rotation) = _remotePose;

    private void SendPose()
    {
        bool changed = HasChanged();
        if ((!changed && _repeatsLeft == 0) || NetworkTime.now <= _nextTransformUpdateTime)
            return;
        _repeatsLeft = changed ? repeats : _repeatsLeft - 1;
        Remember();
        var message = _transformMessageHandler.QueueMessage();
        message.position = _tank.localPosition;
        message.SetRotations(_transform.rotation, Euler.AboutZ(_lastUpdatedAimRotation));
        _nextTransformUpdateTime = NetworkTime.now + _tank.transformUpdateInterval;
        RecordState();
    }

    private bool HasChanged() =>
        !(
            _lastUpdatedPosition.Approximately(_transform.position)
            && Maths.Approximately(_lastUpdatedRotation, _transform.euler.Z)
            && Maths.Approximately(_lastUpdatedAimRotation, _tank.weaponCollection.aimRotation)
        );

    private void Remember()
    {
        _lastUpdatedPosition = _transform.position;
        _lastUpdatedRotation = _transform.euler.Z;
        _lastUpdatedAimRotation = _tank.weaponCollection.aimRotation;
    }

    private void RecordState()
    {
        var state = _recordedMovementStates.RecordState(NetworkTime.now.seconds);
        state.position = _transform.position;
        state.rotation = _transform.rotation;
        state.velocity = _tank.velocity;
    }

    private void UpdateCollision(TankRecordedMovementState previous, TankRecordedMovementState? next, float share) =>
        _remotePose =
            next == null
                ? (previous.position, previous.rotation)
                : (
                    Vector3.Lerp(previous.position, next.position, share) with
                    {
                        Z = 0,
                    },
                    Quaternion.Lerp(previous.rotation, next.rotation, share)
                );

    /// <summary>Interpolates between two received transforms, on clients that do not own the tank.</summary>
    private void ShowPose(UpdateTransformMessage from, UpdateTransformMessage? to, float share)
    {
        to ??= from;
        _transform.position = new(Vector2.Lerp(from.position, to.position, share), _transform.position.Z);
        _transform.rotation = Quaternion.Lerp(from.rotation, to.rotation, share);
        _tank.weaponCollection.aimRotation = Euler.FromRotation(Quaternion.Lerp(from.aimRotation, to.aimRotation, share)).Z;
    }
}
