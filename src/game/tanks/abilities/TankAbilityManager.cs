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
    public float normalizedResources =>
        abilityTemplate == null ? 0
        : abilityTemplate.cost <= 0 ? 1
        : Math.Min((float)_currentResources / abilityTemplate.cost, 1);

    /// <summary>Share of the duration that is left, from 1 to 0.</summary>
    public float normalizedTimeRemaining => 0;

    private readonly PlayerTank _tank;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateAbilityResourcesMessage> _updateAbilityResourcesMessageHandler;
    private int _currentResources;

    public TankAbilityManager(PlayerTank tank)
    {
        _tank = tank;
        _ = new NetworkWorldIdMessageHandlerDelayed<UseAbilityMessage>(tank.id, onMessageReceived: null);
        _ = new NetworkWorldIdMessageHandlerDelayed<StopAbilityMessage>(tank.id, onMessageReceived: null);
        _updateAbilityResourcesMessageHandler = new(tank.id, (message, _) => _currentResources = message.resources);
    }

    /// <summary>On the authority: charges the ability.</summary>
    public void OnGatherResources(int resources)
    {
        if (!_tank.localAuthority || abilityTemplate == null || usingAbility || _currentResources >= abilityTemplate.cost)
            return;
        _currentResources = Math.Min(_currentResources + resources, abilityTemplate.cost);
        SendResources();
    }

    /// <summary>Tells the owner how far the ability is charged, for example after a use that the authority refused.</summary>
    public void SendResources() => _updateAbilityResourcesMessageHandler.QueueMessage().resources = _currentResources;

    public void OnTankActivated() => _currentResources = 0;

    public void OnTankDeactivated()
    {
        abilityTemplate = null;
        _currentResources = 0;
    }

    /// <summary>Does nothing unless <see cref="canUseAbility"/>.</summary>
    public void UseAbility() { }

    /// <summary>Writes whether an ability is running.</summary>
    public void SerializeNetworkState(BitWriter writer) => writer.Write(false);

    public void DeserializeNetworkState(BitReader reader) => reader.ReadBool();
}
