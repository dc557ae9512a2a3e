using System.Numerics;

namespace Game;

/// <summary>A mine node's callbacks. Returning true ends the mine.</summary>
public interface IMineEventListener : ITankSpawnedItemEventListener
{
    /// <summary>Called on every node in every frame. The mine takes a changed rotation.</summary>
    bool OnUpdated(float time, ref float rotation) => false;
    bool OnHitDamageReceiverCollision(DamageReceiverCollision collision) => false;
}

/// <summary>
/// An item that lies on the floor and reacts to hitboxes that touch its trigger. Its nodes do the rest. A mine without a collider
/// meets nothing: it only creates further items after some time.
/// </summary>
public sealed class Mine : TankSpawnedItem<Mine, IMineEventListener>
{
    private static readonly int _unsuitableLayers = Layers.Mask(Layers.pit, Layers.lowBlock);
    private static readonly int _floorLayer = Layers.Mask(Layers.floor);
    private static readonly Collider[] _found = new Collider[1];

    /// <summary>What it reacts to.</summary>
    public DamageReceiverCollisionFlags damageReceiverCollisionFlags =
        DamageReceiverCollisionFlags.Enemies & ~DamageReceiverCollisionFlags.Projectile;

    /// <summary>It points in the direction in which it was laid.</summary>
    public bool inheritRotation;

    private Collider? _collider;

    protected override bool UseRotation() => inheritRotation;

    /// <summary>Each peer puts it on its own floor.</summary>
    protected override bool UseZPosition() => false;

    /// <summary>It goes at once, because its explosion comes at once.</summary>
    protected override float GetDeactivateDelay() => 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<Collider>();
    }

    public override bool CanBeCreatedAtLocation(Vector2 location) => Physics.OverlapPoint(location, _unsuitableLayers, _found) == 0;

    private protected override void Begin(Vector2 direction, Vector2 initialVelocity, float age)
    {
        time = age;
        PutOnFloor();
        SendCreatedMessages();
    }

    /// <summary>Only the authority's contacts count. The owner's client shows its hits at once.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkState(reader, messageDelay);
        PutOnFloor();
        if (_collider != null)
            _collider.enabled = localAuthority || localOwner;
    }

    private void PutOnFloor()
    {
        var place = transform.position.AsVector2();
        transform.position = new(place, GetZHeight(place));
    }

    private static float GetZHeight(Vector2 place) =>
        Physics.OverlapPoint(place, _floorLayer, _found) > 0 ? _found[0].transform.position.Z : 0;

    protected override void OnUpdate()
    {
        if (!ended)
            Advance(Time.deltaTime);
    }

    private protected override void CatchUp(float seconds) => Advance(seconds);

    private void Advance(float deltaTime)
    {
        float newTime = time + deltaTime,
            before = transform.euler.Z,
            rotation = before;
        bool ends = false;
        foreach (var listener in listeners)
            ends |= listener.OnUpdated(newTime, ref rotation);
        AdvanceTo(newTime);
        if (rotation != before)
            transform.rotation = Euler.AboutZ(rotation);
        if (ends)
            Destroy();
    }

    protected override void OnColliderEnter(Collider other)
    {
        if (ended)
            return;
        if (other.GetComponent<DamageReceiverCollision>() is not { } receiver)
        {
            Log.Info("No Damage Received Collision On Object: " + other);
            return;
        }
        if ((receiver.GetCollisionFlags(player) & damageReceiverCollisionFlags) == 0 || !receiver.CanBeDamagedByPlayer(player))
            return;
        bool ends = false;
        foreach (var listener in listeners)
            if (listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision))
                ends |= listener.OnHitDamageReceiverCollision(receiver);
        if (ends)
            Destroy();
    }
}

/// <summary>One behaviour of a mine.</summary>
public abstract class MineNode : TankSpawnedItemNode<Mine, IMineEventListener>;
