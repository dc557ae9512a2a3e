namespace Game;

/// <summary>
/// The players' tanks inside a trigger, in the order in which they entered. The trigger's component forwards its collider events.
/// </summary>
public sealed class TankCollectionTrigger
{
    /// <summary>Contains a tank once for each of its hitboxes inside the trigger.</summary>
    public List<PlayerTank> tanks { get; } = [];

    public void OnColliderEnter(Collider collider)
    {
        if (GetTank(collider) is { } tank)
            tanks.Add(tank);
    }

    public void OnColliderExit(Collider collider)
    {
        if (GetTank(collider) is { } tank)
            tanks.Remove(tank);
    }

    /// <summary>Removes tanks that are inactive or whose player has left.</summary>
    public void PurgeEmptyTanks() => tanks.RemoveAll(static tank => !tank.sceneObject.activeSelf || tank.abandoned);

    public void Clear() => tanks.Clear();

    /// <summary>Null for anything but a player's tank.</summary>
    public static PlayerTank? GetTank(Collider collider) =>
        collider.GetComponent<TankDamageReceiverCollision>()?.damageReceiver as PlayerTank;
}
