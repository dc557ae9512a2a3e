namespace Game;

/// <summary>What happens to the things that tanks fire and lay. Answers to the question whether it ends them are joined with or.</summary>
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
/// Part of what such a thing does; it implements only what it reacts to. It names the largest values that still make a
/// difference to it, -1 for none: only what makes a difference crosses the network.
/// </summary>
public interface ITankSpawnedItemEventListener
{
    float maxTime { get; }
    float maxHoldTime { get; }
    int maxShots { get; }

    /// <summary>It hears nothing but what it asks for here. The last two it hears always.</summary>
    bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => false;
    void OnCreated() { }

    /// <summary>It was used up. Only the authority and the owner hear this.</summary>
    void OnDestroyed() { }

    /// <summary>Taken from the pool, and given back.</summary>
    void OnActivate() { }
    void OnDeactivate() { }
}
