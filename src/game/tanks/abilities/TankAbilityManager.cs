namespace Game;

/// <summary>Knows which ability a player's tank has. Nobody can use one yet; its place on the wire stands.</summary>
public sealed partial class TankAbilityManager
{
    public TankAbility? abilityTemplate { get; set; }

    public TankAbilityManager(PlayerTank tank)
    {
        _ = new NetworkWorldIdMessageHandlerDelayed<UseAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<StopAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<UpdateAbilityResourcesMessage>(tank.id, onMessageReceived: null);
    }

    /// <summary>Whether an ability is running.</summary>
    public void SerializeNetworkState(BitWriter writer) => writer.Write(false);
    public void DeserializeNetworkState(BitReader reader) => reader.ReadBool();
}
