namespace Game.TankComponents;

/// <summary>
/// One weapon of a tank. Each input step takes it on by some milliseconds, on the authority and on the owner's client alike;
/// what a shot brings into the world, its <see cref="WeaponFire"/> knows.
/// </summary>
public sealed class Weapon : RecycleableObject<Weapon>
{
    public Tank tank { get; private set; } = null!;
    public TankPlayer.TankPlayerReference player { get; private set; }
    public Avatar.Weapon avatar { get; private set; } = null!;
    public Settings.Weapon settings { get; private set; } = null!;

    /// <summary>Its place among the tank's weapons.</summary>
    public int index { get; private set; }

    public WeaponNetworkState localState => _localState;
    public WeaponState state => _localState.state;
    public int shotNumber => _localState.shotNumber;
    public int muzzleIndex => _localState.muzzleIndex;
    public int shotsRemaining => settings.shotsPerMagazine - shotNumber;
    public bool hasAmmo => !hasMagazine || shotsRemaining > 0;

    /// <summary>Seconds for which the trigger is held.</summary>
    public float holdTime => state == WeaponState.Firing ? _localState.currentStateTime : 0;

    private bool hasMagazine => settings.shotsPerMagazine > 0;
    private bool firesOnRelease => settings.fireType == Settings.WeaponFireType.Release;

    private readonly WeaponFire _fire;
    private WeaponNetworkState _localState;
    private WeaponNetworkState _remoteState; // the last that the authority sent to the owner

    public Weapon() => _fire = new(this);

    public override void OnActivate()
    {
        _localState = default;
        _remoteState = default;
    }

    public void Configure(
        Tank tank,
        TankPlayer.TankPlayerReference player,
        Avatar.Weapon avatar,
        Settings.Weapon settings,
        NetworkWorldIdMessageHandlerDelayed<WeaponFiredMessage> weaponFiredMessageHandler,
        int index
    )
    {
        this.tank = tank;
        this.player = player;
        this.avatar = avatar;
        this.settings = settings;
        this.index = index;
        _fire.Configure(weaponFiredMessageHandler);
    }

    public void ResetToRemoteState() => _localState = _remoteState;

    /// <summary>Word may come from a time when the tank had other barrels.</summary>
    public void OnRemoteStateUpdated(WeaponNetworkState remoteState)
    {
        _remoteState = remoteState;
        if (remoteState.muzzleIndex >= avatar.muzzles.Count)
            _remoteState.muzzleIndex = 0;
    }

    /// <param name="replay">The step was taken before, and its shots were fired then.</param>
    public void UpdateInput(bool firingInput, int deltaTimeMS, bool replay)
    {
        _localState.Advance(deltaTimeMS);
        var before = state;
        switch (before)
        {
            case WeaponState.Reloading:
                UpdateReloadingInput(firingInput);
                break;
            case WeaponState.Firing:
                UpdateFiringInput(firingInput, replay);
                break;
            default:
                UpdateReadyInput(firingInput);
                break;
        }
        if (state != before)
            _localState.currentStateTimeMS = 0;
    }

    private void UpdateReadyInput(bool firingInput)
    {
        if (firingInput)
            _localState.state = WeaponState.Firing;
    }

    private void UpdateFiringInput(bool firingInput, bool replay)
    {
        if (_localState.nextShotCooldownMS == 0 && hasAmmo)
            CountShot(replay);
        if (firingInput && !IsReleasedByItself())
        {
            if (!hasAmmo && !settings.onlyReloadOnRelease && !firesOnRelease)
                BeginReloading();
            return;
        }
        if (firesOnRelease)
            Fire(shotNumber, replay);
        if (hasMagazine && shotNumber != 0)
            BeginReloading();
        else
        {
            _localState.shotNumber = 0;
            _localState.state = WeaponState.Ready;
        }
    }

    private bool IsReleasedByItself() =>
        firesOnRelease && settings.autoReleaseTime > 0 && _localState.currentStateTime >= settings.autoReleaseTime;

    private void CountShot(bool replay)
    {
        if (!firesOnRelease)
            Fire(shotNumber, replay);
        _localState.shotNumber = (byte)Math.Min(shotNumber + 1, byte.MaxValue);
        _localState.nextShotCooldownMS = ToMilliseconds(settings.shotDelay, shotNumber);
    }

    /// <summary>A shot that is only replayed still moves on to the next muzzle, or the owner would see the wrong barrel fire.</summary>
    private void Fire(int shotNumber, bool replay)
    {
        if (replay ? WeaponFire.GetShots(this, shotNumber) > 0 : _fire.Fire(shotNumber, _localState.currentStateTime))
            IncrementMuzzleIndex();
    }

    private void IncrementMuzzleIndex() => _localState.muzzleIndex = (byte)((muzzleIndex + 1) % avatar.muzzles.Count);

    private void BeginReloading()
    {
        if (settings.usePartialReload)
            _localState.nextReloadCooldownMS = ToMilliseconds(settings.partialReloadDelay, shotsRemaining);
        else if (settings.reloadTime <= 0)
        {
            _localState.shotNumber = 0;
            _localState.state = WeaponState.Ready;
            return;
        }
        _localState.state = WeaponState.Reloading;
    }

    private void UpdateReloadingInput(bool firingInput)
    {
        if (settings.usePartialReload)
            LoadShot();
        else if (settings.reloadTime <= _localState.currentStateTime)
        {
            _localState.shotNumber = 0;
            _localState.nextShotCooldownMS = 0;
        }

        if (shotNumber == 0)
            _localState.state = firingInput ? WeaponState.Firing : WeaponState.Ready;
        else if (firingInput && settings.allowInterruptReload && shotsRemaining > 0)
            _localState.state = WeaponState.Firing;
    }

    private void LoadShot()
    {
        if (_localState.nextReloadCooldownMS > 0)
            return;
        _localState.shotNumber--;
        _localState.nextShotCooldownMS = 0;
        _localState.nextReloadCooldownMS = ToMilliseconds(settings.partialReloadDelay, shotsRemaining);
    }

    private static ushort ToMilliseconds(SelectableAnimationCurve delay, int shots) =>
        (ushort)Math.Clamp(Maths.RoundToInt(delay.curve.Evaluate(shots) * 1000), 0, ushort.MaxValue);

    /// <summary>As the authority reports it; the owner has seen it already.</summary>
    public void PlayFireEffects(int muzzleIndex) => _fire.PlayFireEffects(muzzleIndex);

    // For the player's display: from 0 to 1.

    public float normalizedShotProgress =>
        (firesOnRelease && state != WeaponState.Firing) || (!firesOnRelease && state == WeaponState.Reloading)
            ? 0
            : GetProgress(_localState.nextShotCooldown, settings.shotDelay.curve.Evaluate(shotNumber));

    public float normalizedReloadProgress =>
        !hasMagazine ? normalizedShotProgress
        : state != WeaponState.Reloading ? 0
        : settings.usePartialReload
            ? GetProgress(_localState.nextReloadCooldown, settings.partialReloadDelay.curve.Evaluate(shotsRemaining))
        : _localState.currentStateTime / settings.reloadTime;

    private static float GetProgress(float cooldown, float delay) => delay > 0 ? 1 - Math.Clamp(cooldown / delay, 0, 1) : 1;

    /// <summary>The longest time for which holding the trigger still makes a difference.</summary>
    public float GetMaximumHoldTime() =>
        Math.Max(settings.projectileTemplate.OrNull()?.GetMaximumHoldTime() ?? 0, GetMaximumSettingsHoldTime());

    private float GetMaximumSettingsHoldTime()
    {
        float longest = -1;
        foreach (
            var curve in (ReadOnlySpan<TankTurretFireCurve>)
                [
                    settings.releaseSpread,
                    settings.projectilesPerShot,
                    settings.projectileSpreadPerShot,
                    settings.randomConeAngle,
                    settings.velocityInheritance,
                ]
        )
            longest = Math.Max(longest, TankSpawnedItemNode.TankTurretFireCurveMaxTime(curve, TankTurretFireCurveType.HoldTime));
        return longest;
    }

    /// <summary>Seconds to count all shots that are fired when the trigger is let go.</summary>
    public float GetMaximumShotsChargeTime() =>
        firesOnRelease && settings.shotDelay.type == SelectableAnimationCurveType.Constant
            ? (settings.shotsPerMagazine - 1) * settings.shotDelay.curve.Evaluate(0)
            : 0;
}
