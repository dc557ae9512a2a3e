namespace Game;

/// <summary>
/// The players' tanks within a trigger, in the order in which they came. The component beside the trigger hands on who
/// enters and leaves.
/// </summary>
public sealed class TankCollectionTrigger
{
    /// <summary>A tank stands here once for each of its hit colliders that is inside.</summary>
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

    /// <summary>Forgets those that are gone, and those whose player has left.</summary>
    public void PurgeEmptyTanks() => tanks.RemoveAll(static tank => !tank.sceneObject.activeSelf || tank.abandoned);

    public void Clear() => tanks.Clear();

    /// <summary>None for all else that can be hit, and for computer tanks.</summary>
    public static PlayerTank? GetTank(Collider collider) =>
        collider.GetComponent<TankDamageReceiverCollision>()?.damageReceiver as PlayerTank;
}
