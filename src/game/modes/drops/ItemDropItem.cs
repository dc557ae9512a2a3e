using System.Numerics;

namespace Game;

/// <summary>A pickup of a drop. The authority notices who touches it, and on every peer it then flies into that tank.</summary>
/// <typeparam name="T">The concrete type.</typeparam>
public abstract class ItemDropItem<T> : BouncingDropEffect
    where T : ItemDropItem<T>
{
    /// <summary>Seconds after the throw from which on it can be collected.</summary>
    public float pickupDelay;

    /// <summary>Seconds in which it flies into the tank.</summary>
    public float pickupDuration;
    public AudioSource? bounceAudioSource;
    public AudioEffect? pickupAudioEffect;

    internal override bool neededByServer => true;

    private ItemDrop<T>? _itemDrop; // null once it is being collected
    private CircleCollider? _collider;
    private int _pickupAudioEffectId;

    public virtual void Drop(
        ItemDrop<T> drop,
        Vector2 direction,
        float distance,
        float animationTime,
        int bounces,
        float gravity,
        float bouncePercentage
    )
    {
        _itemDrop = drop;
        SetCollectable(false);
        Drop(direction, distance, animationTime, bounces, gravity, bouncePercentage);
    }

    /// <param name="elapsedTime">Seconds since the tank has collected it.</param>
    public virtual void Collect(PlayerTank.PlayerTankReference tank, float elapsedTime)
    {
        _itemDrop = null;
        SetCollectable(false);
        if (tank.transform is { } target && isActive) // a client may hear of it before it shows the drop
            StartRoutine(FlyInto(tank, target, pickupDuration - elapsedTime));
        else
            OnCollected(tank);
    }

    /// <param name="time">Seconds since the throw.</param>
    public virtual void UpdateActive(float time) { }

    public override void UpdateDropAnimation(float time)
    {
        if (time > pickupDelay)
            SetCollectable(true);
        base.UpdateDropAnimation(time);
    }

    public override void SnapToEndPosition()
    {
        SetCollectable(true);
        base.SnapToEndPosition();
    }

    /// <summary>Subclasses hand their content to the tank, which takes it only on the authority.</summary>
    protected virtual void OnCollected(PlayerTank.PlayerTankReference tank)
    {
        if (_pickupAudioEffectId >= 0)
            EffectsManager.instance.CreateEffect(_pickupAudioEffectId, transform.position);
        recycler.DeactivateObject(this);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<CircleCollider>();
        _pickupAudioEffectId = EffectsManager.instance.GetEffectId(pickupAudioEffect);
    }

    /// <summary>Stays out of the pool, because a client hides the pickups of a drop until it shows the drop.</summary>
    protected override void OnDisable() { }

    protected override void OnColliderEnter(Collider other)
    {
        if (_itemDrop == null)
            return;
        if (_collider == null)
        {
            Log.Error("No Collider");
            return;
        }
        if (!_itemDrop.localAuthority || other.GetComponent<TankDamageReceiverCollision>() is not { } hitbox)
            return;
        if (hitbox.damageReceiver is not { } tank)
        {
            Log.Error("No Damage Receiver On Collision: " + other.sceneObject.name);
            return;
        }
        _itemDrop.CollectItem((T)this, new(tank.id.index));
    }

    protected override void OnBounceOnWall() => bounceAudioSource.OrNull()?.Play();

    protected override void OnBounceOnFloor() => bounceAudioSource.OrNull()?.Play();

    private void SetCollectable(bool collectable)
    {
        if (_collider != null)
            _collider.enabled = collectable && _itemDrop is { localAuthority: true };
    }

    private Steps FlyInto(PlayerTank.PlayerTankReference tank, Transform target, float seconds)
    {
        double end = Time.time + seconds;
        Vector3 start = transform.position;
        while (Time.time < end && target != null && target.sceneObject.activeInHierarchy)
        {
            float progress = 1 - (float)(end - Time.time) / seconds;
            transform.position = Vector3.Lerp(start, target.position, progress * progress);
            yield return Wait.Frame;
        }
        OnCollected(tank);
    }
}
