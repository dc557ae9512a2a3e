/*
 * Sets a flag on the listed tanks when the ability is used, and on tanks that join later. It
 * clears the flag when a tank leaves the list or the ability stops.
 */
namespace Game;

/// <summary>Hides the tanks while they are listed.</summary>
public sealed class TankAbilityNodeInvisibility : TankAbilityNode
{
    public override void OnUsed() => SetInvisible(true);

    /// <summary>
    /// TankAbility stops its nodes before it clears the provider, so the list still holds the tanks
    /// that must become visible again.
    /// </summary>
    public override void OnStopped() => SetInvisible(false);

    public override void OnTankAdded(TankComponents.Tank tank) => SetInvisible(tank, true);

    public override void OnTankRemoved(TankComponents.Tank tank) => SetInvisible(tank, false);

    private void SetInvisible(bool invisible)
    {
        for (int i = 0; i < tanks.Count; i++)
            SetInvisible(tanks[i], invisible);
    }

    /// <summary>Clients learn it from the tank.</summary>
    private static void SetInvisible(TankComponents.Tank tank, bool invisible)
    {
        if (NetworkTransportManager.isServer)
            tank.invisible = invisible;
    }
}
