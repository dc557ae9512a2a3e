namespace Game;

/// <summary>
/// The ability of a player's tank: charges, uses, times and stops it. The owner predicts its use; the authority decides, and tells the
/// other clients when it starts and stops.
/// </summary>
public sealed partial class TankAbilityManager
{
    /// <summary>Null if the tank has no ability. Another template loses the charge.</summary>
    public TankAbility? abilityTemplate
    {
        get => _abilityTemplate;
        set
        {
            if (ReferenceEquals(_abilityTemplate, value))
                return;
            _abilityTemplate = value;
            _currentResources = 0;
            Deactivate();
        }
    }

    /// <summary>The running ability, or null.</summary>
    public TankAbility? ability { get; private set; }

    public bool canUse => TankAbility.IsLoaded(abilityTemplate) && ability == null && _currentResources >= abilityTemplate!.cost;

    /// <summary>Charge from 0 to 1.</summary>
    public float normalizedResources =>
        abilityTemplate == null ? 0
        : abilityTemplate.cost <= 0 ? 1
        : Math.Min((float)_currentResources / abilityTemplate.cost, 1);

    /// <summary>Share of the duration that is left, from 1 to 0.</summary>
    public float normalizeTimeRemaining =>
        ability is { duration: > 0 } ? Math.Max(_abilityStopTime - NetworkTime.now, 0) / ability.duration : 0;

    private readonly PlayerTank _tank;
    private readonly NetworkWorldIdMessageHandlerDelayed<UseAbilityMessage> _useAbilityMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<StopAbilityMessage> _stopAbilityMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateAbilityResourcesMessage> _updateAbilityResourcesMessageHandler;
    private TankAbility? _abilityTemplate;
    private Routine? _abilityTickRoutine; // on the authority and the owner's client
    private NetworkTime _abilityStopTime;
    private int _currentResources;

    public TankAbilityManager(PlayerTank tank)
    {
        _tank = tank;
        _useAbilityMessageHandler = new(tank.id, (_, _) => OnAbilityUsed());
        _stopAbilityMessageHandler = new(tank.id, (_, _) => OnAbilityStopped());
        _updateAbilityResourcesMessageHandler = new(tank.id, (message, _) => _currentResources = message.resources);
    }

    public void OnTankActivated() => _currentResources = 0;

    public void OnTankDeactivated()
    {
        Deactivate();
        abilityTemplate = null;
        _currentResources = 0;
    }

    /// <summary>On the authority: charges the ability. A running one takes nothing.</summary>
    public void OnGatherResources(int resources)
    {
        if (!_tank.localAuthority || abilityTemplate == null || ability != null || _currentResources >= abilityTemplate.cost)
            return;
        _currentResources = Math.Min(_currentResources + resources, abilityTemplate.cost);
        SendResources();
    }

    /// <summary>Tells the owner how far the ability is charged, for example after a use that the authority refused.</summary>
    public void SendResources() => _updateAbilityResourcesMessageHandler.QueueMessage().resources = _currentResources;

    /// <summary>On the authority and on the owner's client.</summary>
    public void UseAbility()
    {
        if (!canUse)
            return;
        Activate();
        if (_tank.localAuthority)
            _useAbilityMessageHandler.QueueMessage();
        if (ability is { duration: > 0 })
            _abilityTickRoutine = RoutineHelper.StartRoutineOnInstance(TickAbility(ability));
        else
            StopAbility();
    }

    private Steps TickAbility(TankAbility running)
    {
        _abilityStopTime = NetworkTime.now + running.duration;
        while (true)
        {
            yield return Wait.Frame;
            running.Tick(Math.Max(_abilityStopTime - NetworkTime.now, 0));
            if (NetworkTime.now < _abilityStopTime)
                continue;
            StopAbility();
            yield break;
        }
    }

    public void StopAbility()
    {
        if (ability == null)
            return;
        Deactivate();
        if (_tank.localAuthority)
            _stopAbilityMessageHandler.QueueMessage();
    }

    private void Activate()
    {
        Deactivate(); // a client may already show it, because it was running when the tank came into view
        _currentResources = 0;
        TakeAbility()?.Use(_tank, _tank.player);
    }

    private TankAbility? TakeAbility()
    {
        ability = TankAbility.GetAbility(abilityTemplate);
        if (ability != null)
            ParentAbility(ability);
        return ability;
    }

    private void ParentAbility(TankAbility taken)
    {
        taken.transform.SetParent(_tank.transform, keepWorld: false);
        taken.transform.localPosition = default;
        taken.transform.localRotation = System.Numerics.Quaternion.Identity;
    }

    private void Deactivate()
    {
        RoutineHelper.EndRoutineOnInstance(_abilityTickRoutine);
        _abilityTickRoutine = null;
        var running = ability;
        ability = null; // first, because the ability's end may remove the tank
        running?.recycler.DeactivateObject(running);
    }

    // On clients. The owner has used the ability itself, and stops it by its own clock.

    private void OnAbilityUsed()
    {
        if (!_tank.localOwner && !_tank.player.isNullReference)
            Activate();
    }

    /// <summary>Also for a tank whose player has left.</summary>
    private void OnAbilityStopped()
    {
        if (_abilityTickRoutine == null)
            Deactivate();
    }

    /// <summary>Writes whether an ability is running.</summary>
    public void SerializeNetworkState(BitWriter writer) => writer.Write(ability != null);

    /// <summary>Called after the tank's player and template were read.</summary>
    public void DeserializeNetworkState(BitReader reader)
    {
        bool isRunning = reader.ReadBool();
        Deactivate();
        if (isRunning)
            TakeAbility()?.ShowRunning(_tank, _tank.player);
    }
}
