namespace Game;

/// <summary>Knows which ability a player's tank has. Nobody can use one yet; its place on the wire stands.</summary>
public sealed partial class TankAbilityManager
{
    public TankAbility? abilityTemplate { get; set; }

    public bool usingAbility => false;
    public bool canUseAbility => false;

    /// <summary>How far it is charged, from 0 to 1.</summary>
    public float normalizedResources => 0;

    /// <summary>What is left of the time for which it is used, from 1 to 0.</summary>
    public float normalizedTimeRemaining => 0;

    public TankAbilityManager(PlayerTank tank)
    {
        _ = new NetworkWorldIdMessageHandlerDelayed<UseAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<StopAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<UpdateAbilityResourcesMessage>(tank.id, onMessageReceived: null);
    }

    /// <summary>Only while it can be used.</summary>
    public void UseAbility() { }

    /// <summary>Whether an ability is running.</summary>
    public void SerializeNetworkState(BitWriter writer) => writer.Write(false);

    public void DeserializeNetworkState(BitReader reader) => reader.ReadBool();
}
