using System.Numerics;

namespace Game;

/// <summary>
/// A gate that rises out of the floor, and crushes what stands in it. One that is closed by default flashes before it closes again.
/// </summary>
public sealed class Door : StaticActivateableObject
{
    /// <summary>Open while it is switched off.</summary>
    public bool defaultOpen = true;

    /// <summary>The leaf, placed where it is when the gate is closed. Its own height is 0 when the gate is open.</summary>
    public Transform doorTransform = null!;

    /// <summary>Seconds in which it opens or closes.</summary>
    public float doorDuration = 0.3f;

    /// <summary>Shown and hidden in turn as a warning.</summary>
    public SceneObject[] flashHighlights = [];

    private const int crushDamage = 1000;
    private const float flashStep = 0.05f; // as a share of the warning

    // The other hitbox of a tank trails behind it, and may still be in the gate when the tank is through.
    private static readonly int _tankMask = Layers.Mask(Layers.localTank, Layers.localNPCTank);
    private static readonly Collider[] _tankColliders = new Collider[40];

    private NetworkWorldIdMessageHandlerDelayed<DoorSetFlashingMessage> _setFlashingMessage = null!;
    private BoxCollider _collider = null!;
    private Vector3 _upDoorPosition;
    private Vector3 _downDoorPosition;
    private Tweening.TweenReference _tweenReference;
    private Tweening.TweenReference _flashingReference;

    private bool closed => active == defaultOpen;

    protected override void OnCreate()
    {
        _collider = GetComponent<BoxCollider>()!;
        _upDoorPosition = doorTransform.localPosition;
        _downDoorPosition = _upDoorPosition with { Z = 0 };
        ShowHighlights(false);
        base.OnCreate();
        _setFlashingMessage = new(id, (message, lateness) => SetFlashing(message.flashing, lateness));
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        ChangingObstacles.Forget(_collider);
    }

    protected override void OnActivate(TankPlayer.TankPlayerReference player) => Move();

    protected override void OnDeactivate(TankPlayer.TankPlayerReference player) => Move();

    private void Move()
    {
        _tweenReference.Stop(complete: false);
        if (closed)
            CloseDoor();
        else
            OpenDoor();
    }

    private void CloseDoor()
    {
        _tweenReference = Tweening
            .LocalPositionTo(doorTransform, doorDuration, _upDoorPosition, easeFunction: TweenEasing.Back.EaseOut)
            .GetReference();
        if (_collider.enabled)
            ChangingObstacles.Forget(_collider);
        else
            ChangingObstacles.Add(_collider, stands: true, changeTime);
        _collider.enabled = true;
        if (NetworkTransportManager.isServer)
            CrushTanks();
    }

    /// <summary>The gate blocks until it has sunk.</summary>
    private void OpenDoor()
    {
        var tween = Tweening.LocalPositionTo(doorTransform, doorDuration, _downDoorPosition, easeFunction: TweenEasing.Quadratic.EaseOut);
        tween.SetCompletionHandler(() => _collider.enabled = false);
        _tweenReference = tween.GetReference();
        ChangingObstacles.Add(_collider, stands: false, changeTime + doorDuration);
    }

    private void CrushTanks()
    {
        var place = transform.ToWorld(new(_collider.offset, 0)).AsVector2();
        float angle = Euler.FromRotation(transform.rotation).Z;
        int count = Physics.OverlapBox(place, _collider.size, angle, _tankMask, _tankColliders);
        foreach (var found in _tankColliders.AsSpan(0, count))
            GetTank(found).OrNull()?.Damage(default, crushDamage, predicted: true);
    }

    private static TankComponents.Tank? GetTank(Collider collider) => collider.GetComponent<TankDamageReceiverCollision>()?.damageReceiver;

    protected override void RefreshActiveState()
    {
        base.RefreshActiveState();
        if (_tweenReference.active)
            return;
        doorTransform.localPosition = closed ? _upDoorPosition : _downDoorPosition;
        _collider.enabled = closed;
    }

    /// <summary>Whoever begins to see the gate sees it at rest, also when it was moving when he last saw it.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        _tweenReference.Stop(complete: false);
        SetFlashing(flashing: false, elapsedTime: 0);
        ChangingObstacles.Forget(_collider);
        base.DeserializeNetworkState(reader, messageDelay);
    }

    // The warning.

    protected override void OnSwitchHubActiveChanged(bool active, TankPlayer.TankPlayerReference player)
    {
        base.OnSwitchHubActiveChanged(active, player);
        if (defaultOpen)
            return;
        _setFlashingMessage.QueueMessage().flashing = !active;
        SetFlashing(!active, elapsedTime: 0);
    }

    private void SetFlashing(bool flashing, float elapsedTime)
    {
        _flashingReference.Stop(complete: false);
        ShowHighlights(false);
        if (!flashing || elapsedTime >= switchOffDelay)
            return;
        var tween = Tweening.CustomAction(
            doorTransform,
            switchOffDelay - elapsedTime,
            (_, time) => ShowHighlights((int)MathF.Round(time / flashStep) % 2 == 0),
            easeFunction: TweenEasing.Quartic.EaseIn
        );
        tween.SetCompletionHandler(() => ShowHighlights(false));
        _flashingReference = tween.GetReference();
    }

    private void ShowHighlights(bool shown)
    {
        foreach (var highlight in flashHighlights)
            highlight.SetActive(shown);
    }
}

/// <summary>A gate begins or stops to warn that it will close.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class DoorSetFlashingMessage : NetworkWorldIdMessage<DoorSetFlashingMessage>
{
    public bool flashing;

    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write(flashing);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        flashing = reader.ReadBool();
}
