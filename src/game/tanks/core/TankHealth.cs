namespace Game.TankComponents;

/// <summary>
/// Damage drains overshield, then shield, then health. The authority applies it; the other peers receive the new values and show
/// the effects.
/// </summary>
internal sealed class TankHealth
{
    private const int maxHealth = (1 << Tank.healthBits) - 1;
    private const int maxShield = byte.MaxValue; // limits of the fields on the network
    private const double sameTime = 0.0005;

    public int health;
    public int shield;
    public int overshield;

    /// <summary>The player whose damage destroyed the tank.</summary>
    public TankPlayer.TankPlayerReference killer;

    private TankShield? shieldEffect => _tank.shieldEffect;

    private readonly Tank _tank;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateHealthMessage> _healthMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateShieldMessage> _shieldMessageHandler;
    private readonly NetworkWorldIdMessageHandlerDelayed<UpdateShieldMessage> _overshieldMessageHandler;
    private int _lastingOvershield; // on the authority: what damage takes last, and what stays when a temporary overshield ends
    private NetworkTime _healthTime;
    private NetworkTime _shieldTime;
    private NetworkTime _overshieldTime; // on clients: creation time of the last update that was applied
    private NetworkTime _statsTime; // when the maxima were last set

    public TankHealth(Tank tank)
    {
        _tank = tank;
        _healthMessageHandler = new(tank.id, (message, _) => OnHealthUpdated(message));
        _shieldMessageHandler = new(tank.id, (message, _) => OnShieldUpdated(message));
        _overshieldMessageHandler = new(tank.id, (message, _) => OnOvershieldUpdated(message));
    }

    /// <summary>Called when the tank is added on this peer. A client has read its state before.</summary>
    public void Begin()
    {
        killer = default;
        _healthTime = _shieldTime = _overshieldTime = default;
        if (_tank.localAuthority)
            overshield = _lastingOvershield = 0;
        if (shieldEffect == null)
            return;
        shieldEffect.visible = overshield > 0 && _tank.stats.maxOvershield > 0;
        ShowOvershield();
    }

    /// <summary>Ignores health updates that were created before this time.</summary>
    public void ForgetUpdatesBefore(NetworkTime time) => _healthTime = time;

    /// <summary>When the tank spawns.</summary>
    public void Fill()
    {
        health = _tank.stats.maxHealth;
        shield = _tank.stats.maxShield;
    }

    /// <summary>When the tank levels up. Clients do this on their own.</summary>
    public void FillHealth()
    {
        health = _tank.stats.maxHealth;
        // Clients would take a change from the beginning of this frame for a newer one.
        if (_tank.localAuthority)
            _healthMessageHandler.CancelMessages(static _ => true);
    }

    /// <summary>Clamps the values to the new maxima. Clients do this on their own, but are told the overshield.</summary>
    /// <param name="time">When the change took effect.</param>
    public void OnStatsRefreshed(NetworkTime time)
    {
        _statsTime = time;
        var stats = _tank.stats;
        stats.maxHealth = Math.Clamp(stats.maxHealth, 1, maxHealth); // a maximum of 0 would destroy the tank
        stats.maxShield = Math.Clamp(stats.maxShield, 0, maxShield);
        stats.maxOvershield = Math.Clamp(stats.maxOvershield, 0, maxShield);
        health = Math.Min(health, stats.maxHealth);
        shield = Math.Min(shield, stats.maxShield);
        if (_tank.localAuthority)
        {
            LimitQueuedMessages(stats);
            LimitOvershield(stats.maxOvershield);
        }
        ShowOvershield();
    }

    /// <summary>
    /// On the authority, which alone knows what is temporary. That may exceed the maximum, as an ability gives it before the buff begins that
    /// makes room for it.
    /// </summary>
    private void LimitOvershield(int maximum)
    {
        int temporary = Math.Max(overshield - _lastingOvershield, 0),
            excess = overshield - temporary - maximum;
        if (excess <= 0)
            return;
        overshield -= excess;
        _lastingOvershield = maximum;
        QueueShield(_overshieldMessageHandler, player: default, predicted: false, overshield);
        if (overshield <= 0)
            shieldEffect.OrNull()?.Hide();
    }

    /// <summary>Clients would take a change from the beginning of this frame for a newer one than that of the maxima.</summary>
    private void LimitQueuedMessages(Stats stats)
    {
        for (var node = _healthMessageHandler.firstQueuedMessage; node != null; node = node.Next)
            node.Value.health = Math.Min(node.Value.health, stats.maxHealth);
        for (var node = _shieldMessageHandler.firstQueuedMessage; node != null; node = node.Next)
            node.Value.shield = Math.Min(node.Value.shield, stats.maxShield);
    }

    private void ShowOvershield()
    {
        int maxOvershield = _tank.stats.maxOvershield;
        if (shieldEffect != null && maxOvershield > 0)
            shieldEffect.normalizedHealth = Math.Min((float)overshield / maxOvershield, 1);
    }

    // On the authority.

    /// <summary>Returns true if this destroyed the tank.</summary>
    public bool Damage(TankPlayer.TankPlayerReference player, int amount, bool predicted)
    {
        bool hitOvershield = Take(ref overshield, ref amount),
            hitShield = Take(ref shield, ref amount);
        if (Take(ref health, ref amount))
        {
            QueueHealth(player, predicted);
            _tank.PlayDamageEffect();
        }
        if (hitShield)
        {
            QueueShield(_shieldMessageHandler, player, predicted, shield);
            _tank.PlayDamageEffect();
        }
        if (hitOvershield)
        {
            QueueShield(_overshieldMessageHandler, player, predicted, overshield);
            ShowOvershield();
            ShowOvershieldHit(broken: overshield <= 0);
        }
        if (health <= 0)
            killer = player;
        return health <= 0;
    }

    private void ShowOvershieldHit(bool broken)
    {
        shieldEffect.OrNull()?.Damage();
        if (broken)
            shieldEffect.OrNull()?.Destroy();
    }

    private static bool Take(ref int pool, ref int amount)
    {
        int taken = Math.Min(pool, amount);
        if (taken <= 0)
            return false;
        pool -= taken;
        amount -= taken;
        return true;
    }

    /// <summary>Returns true if the health increased.</summary>
    public bool GiveHealth(TankPlayer.TankPlayerReference player, int amount)
    {
        int before = health;
        health = Math.Min(health + amount, _tank.stats.maxHealth);
        if (health == before)
            return false;
        QueueHealth(player, predicted: false);
        return true;
    }

    public void GiveOvershield(TankPlayer.TankPlayerReference player, int amount, bool temporary)
    {
        if (amount == 0)
            return;
        bool first = overshield <= 0;
        _lastingOvershield = Math.Min(_lastingOvershield, overshield) + (temporary ? 0 : amount);
        overshield = Math.Min(overshield + amount, maxShield);
        QueueShield(_overshieldMessageHandler, player, predicted: false, overshield);
        ShowOvershield();
        if (first)
            shieldEffect.OrNull()?.Show();
    }

    public void EndTemporaryOvershield()
    {
        if (overshield <= _lastingOvershield)
            return;
        overshield = _lastingOvershield;
        QueueShield(_overshieldMessageHandler, player: default, predicted: false, overshield);
        ShowOvershield();
        ShowOvershieldHit(broken: overshield <= 0);
    }

    private void QueueHealth(TankPlayer.TankPlayerReference player, bool predicted)
    {
        var message = _healthMessageHandler.QueueMessage();
        message.player = player;
        message.predicted = predicted;
        message.health = health;
    }

    private static void QueueShield(
        NetworkWorldIdMessageHandlerDelayed<UpdateShieldMessage> handler,
        TankPlayer.TankPlayerReference player,
        bool predicted,
        int value
    )
    {
        var message = handler.QueueMessage();
        message.player = player;
        message.predicted = predicted;
        message.shield = value;
    }

    // On clients.

    private void OnHealthUpdated(UpdateHealthMessage message)
    {
        if (!IsNewer(message.creationTime, ref _healthTime))
            return;
        int newHealth = Limit(message.health, _tank.stats.maxHealth, message.creationTime);
        if (newHealth > health)
        {
            if (!message.predicted)
                _tank.PlayHealEffect(vampire: false);
        }
        else if (!(message.playerIsLocalOwner && message.predicted))
            _tank.PlayDamageEffect();
        health = newHealth;
    }

    private void OnShieldUpdated(UpdateShieldMessage message)
    {
        if (!IsNewer(message.creationTime, ref _shieldTime))
            return;
        int newShield = Limit(message.shield, _tank.stats.maxShield, message.creationTime);
        if (newShield < shield && !(message.playerIsLocalOwner && message.predicted))
            _tank.PlayDamageEffect();
        shield = newShield;
    }

    private void OnOvershieldUpdated(UpdateShieldMessage message)
    {
        if (!IsNewer(message.creationTime, ref _overshieldTime))
            return;
        int newOvershield = message.shield;
        bool first = overshield <= 0;
        if (newOvershield > overshield)
        {
            if (first)
                shieldEffect.OrNull()?.Show();
        }
        else
        {
            if (!(message.playerIsLocalOwner && message.predicted))
                shieldEffect.OrNull()?.Damage();
            if (newOvershield == 0 && !first)
                shieldEffect.OrNull()?.Destroy();
        }
        overshield = newOvershield;
        ShowOvershield();
    }

    /// <summary>The authority has lowered a value that it sent before the maxima changed, and does not send it again.</summary>
    private int Limit(int value, int maximum, NetworkTime creationTime) => creationTime < _statsTime ? Math.Min(value, maximum) : value;

    /// <summary>False for a stale update; otherwise stores its time in <paramref name="latest"/>.</summary>
    private static bool IsNewer(NetworkTime creationTime, ref NetworkTime latest)
    {
        if (latest - creationTime > sameTime)
            return false;
        latest = creationTime;
        return true;
    }
}
