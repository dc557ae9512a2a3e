namespace Game;

/// <summary>
/// The ability of a player's tank. Abilities cannot be used yet; the messages exist so that the network format is stable.
/// </summary>
public sealed partial class TankAbilityManager
{
    public TankAbility? abilityTemplate { get; set; }

    public bool usingAbility => false;
    public bool canUseAbility => false;

    /// <summary>Charge from 0 to 1.</summary>
    public float normalizedResources => 0;

    /// <summary>Share of the duration that is left, from 1 to 0.</summary>
    public float normalizedTimeRemaining => 0;

    public TankAbilityManager(PlayerTank tank)
    {
        _ = new NetworkWorldIdMessageHandlerDelayed<UseAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<StopAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<UpdateAbilityResourcesMessage>(tank.id, onMessageReceived: null);
    }

    /// <summary>Does nothing unless <see cref="canUseAbility"/>.</summary>
    public void UseAbility() { }

    /// <summary>Writes whether an ability is running.</summary>
    public void SerializeNetworkState(BitWriter writer) => writer.Write(false);

    public void DeserializeNetworkState(BitReader reader) => reader.ReadBool();
}
