namespace Game;

/// <summary>Events of projectiles and mines. If any listener returns true, the item ends.</summary>
public enum TankSpawnedItemEventListenerType
{
    OnCreated,
    OnDestroyed,
    OnUpdated,
    OnHitWall,
    OnHitDamageReceiverCollision,
    OnHitTank,
    OnDamaged,
    OnHitDoor,
}

/// <summary>
/// A node's callbacks; each node implements those it needs. The maxima are the highest values that affect the node, or -1, and
/// limit what is sent over the network.
/// </summary>
public interface ITankSpawnedItemEventListener
{
    float maxTime { get; }
    float maxHoldTime { get; }
    int maxShots { get; }

    /// <summary>Whether the node wants this event. OnActivate and OnDeactivate are always called.</summary>
    bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => false;
    void OnCreated() { }

    /// <summary>The item has ended. Called only on the authority and the owner.</summary>
    void OnDestroyed() { }

    /// <summary>Called when the item is taken from its pool.</summary>
    void OnActivate() { }
    void OnDeactivate() { }
}
